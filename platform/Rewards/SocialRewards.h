#pragma once

#include "Core/Records/Model/SocialMediaReward.h"
#include "platform/Economy/Wallet.h"

namespace platform {

struct SocialClaim {
    Q_GADGET
    FIELD(int, userId) = 0;
    FIELD(int, taskId) = 0;
    FIELD(DateTime, time);
};

struct SocialRewardsState {
    Q_GADGET
    FIELD(QList<SocialClaim>, claims);
};

//! Rewards for visiting the platform's pages elsewhere, once each.
class SocialRewards {
public:
    SocialRewards(Server& server, Wallet& wallet);

private:
    using SocialMediaRewardItem = Velk::Model::SocialMediaReward::SocialMediaRewardItem;

    QList<SocialMediaRewardItem> getTasks(const Call& call) const;
    QList<SocialMediaRewardItem> claim(const Call& call);

    Server& m_server;
    Wallet& m_wallet;
    SocialRewardsState m_state;
};

} // namespace platform
