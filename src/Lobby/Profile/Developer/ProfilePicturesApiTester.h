/*
 * Declares the harness whose two editable ids feed the purchase and equip tests.
 */
#pragma once

#include "UI/Developer/ApiHarness.h"

class ProfilePicturesApi;

//! Tries the calls of the picture gallery against the server.
class ProfilePicturesApiTester : public ApiHarness {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int profilePictureId MEMBER profilePictureId)
    Q_PROPERTY(int contentShopItemId MEMBER contentShopItemId)

public:
    using ApiHarness::ApiHarness;

    // Read when a test starts, so a change from QML counts from the next run.
    int profilePictureId = 1;
    int contentShopItemId = 40;

protected:
    void onCreated() override;

private:
    QCoro::Task<> TestGet();
    QCoro::Task<> TestPurchase();
    QCoro::Task<> TestEquip();

    std::shared_ptr<ProfilePicturesApi> _api;
};
