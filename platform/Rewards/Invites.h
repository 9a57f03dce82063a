#pragma once

#include "Core/Records/Model/Referral.h"
#include "platform/Accounts/Accounts.h"
#include "platform/Games/Games.h"

namespace platform {

struct InviteClaim {
    Q_GADGET
    FIELD(int, userId) = 0;
    FIELD(int, invitedId) = 0;
    FIELD(DateTime, time);
};

struct InvitesState {
    Q_GADGET
    FIELD(QList<InviteClaim>, claims);
};

//! The referral programme. An invited user counts once they have played a match to its end: then they get a
//! gift, their inviter can claim coins, and fewer the inviter's own inviter.
class Invites {
public:
    Invites(Server& server, Accounts& accounts, Wallet& wallet, Games& games);

    //! Called when somebody has entered the code of their inviter.
    void onInvited(std::function<void(int inviter, int invited)> callback) {
        m_invited = std::move(callback);
    }

private:
    using InvitePayoutItemDto = Velk::Model::Referral::InvitePayoutItemDto;

    Velk::Model::Referral::InviteMeDto getMine(const Call& call);
    Velk::Model::Referral::InviteHistoryDto getHistory(const Call& call);
    Velk::Model::Referral::InviteClaimResultDto claim(const Call& call);
    void applyCode(const Call& call, const Velk::Model::Referral::InviteApplyRequest& body);

    //! The level at which this user invited the account; 0 when they didn't.
    int levelOf(const Account& account, int user);
    //! How many more payouts the user may claim today.
    qint64 claimsLeft(int user) const;
    const InviteClaim* claimFor(int user, int invitedId) const;

    Server& m_server;
    Accounts& m_accounts;
    Wallet& m_wallet;
    InvitesState m_state;
    std::function<void(int, int)> m_invited = [](int, int) {};
};

} // namespace platform
