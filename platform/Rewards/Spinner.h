#pragma once

#include "Core/Records/Api/Market.h"
#include "platform/Economy/Wallet.h"

namespace platform {

struct SpinnerGrant {
    Q_GADGET
    FIELD(int, userId) = 0;
    FIELD(qint64, lastTicket) = 0; //!< number of the last ticket handed out
};

struct SpinnerState {
    Q_GADGET
    FIELD(QList<SpinnerGrant>, grants);
};

//! The lucky spinner: a ticket every few hours up to a limit, and a prize for each.
class Spinner {
public:
    Spinner(Server& server, Wallet& wallet);

private:
    void grantTickets(int user);
    SpinnerConfig getConfig(const Call& call) const;
    List<LuckySpinner> getSpinners(const Call& call) const { return getConfig(call).Spinners; }
    List<LuckySpinnerDetail> getDetails(const Call& call) const { return getConfig(call).Details; }
    UserLuckySpinner claim(const Call& call, const SpinnerClaimV2Request& body);

    Server& m_server;
    Wallet& m_wallet;
    SpinnerState m_state;
    qint64 m_lastSpinId = 0;
};

} // namespace platform
