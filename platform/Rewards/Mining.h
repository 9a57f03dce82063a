#pragma once

#include "Core/Records/Model/CoinMining.h"
#include "platform/Accounts/Accounts.h"

namespace platform {

struct Mine {
    Q_GADGET
    FIELD(int, userId) = 0;
    FIELD(DateTime, emptied);
};

struct MiningState {
    Q_GADGET
    FIELD(QList<Mine>, mines);
};

//! A mine for each user that fills with coins until it is emptied; faster on the first day of an account.
class Mining {
public:
    Mining(Server& server, Accounts& accounts, Wallet& wallet);

private:
    using CoinMiningState = Velk::Model::CoinMining::CoinMiningState;

    CoinMiningState getState(const Call& call);
    CoinMiningState claim(const Call& call);
    Mine& mineOf(int user);

    Server& m_server;
    Accounts& m_accounts;
    Wallet& m_wallet;
    MiningState m_state;
};

} // namespace platform
