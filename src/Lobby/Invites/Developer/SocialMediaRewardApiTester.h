#pragma once

#include "Core/Records/Model/SocialMediaReward.h"
#include "UI/Developer/ApiHarness.h"

class SocialMediaRewardApi;

//! Tries the calls of the channels' rewards against the server.
class SocialMediaRewardApiTester : public ApiHarness {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int claimId MEMBER claimId)

public:
    using ApiHarness::ApiHarness;

    int claimId = 1;

protected:
    void onCreated() override;

private:
    std::shared_ptr<SocialMediaRewardApi> _api;
};
