#pragma once

#include "Core/Records/User.h"
#include "platform/Economy/Wallet.h"

namespace platform {

//! What the server knows of a user. The balances are the wallet's.
struct Account {
    Q_GADGET
    FIELD(int, id) = 0;
    FIELD(::User, user);
    FIELD(QString, passwordSalt); //!< null: no password yet
    FIELD(QString, passwordHash);
    FIELD(int, invitedBy) = 0;        //!< user whose code was entered; 0: none
    FIELD(bool, hasPlayed) = false;   //!< a game was decided that they had begun
    FIELD(bool, leavesEarly) = false; //!< they have left each of these before its end
    FIELD(DateTime, lastSeen);

    //! Whether they have played a game to its end.
    bool hasFinished() const { return hasPlayed && !leavesEarly; }
};

struct AccountsState {
    Q_GADGET
    FIELD(QList<Account>, accounts);
};

//! Everyone on the platform: people who log in, the players that make its lists look alive, and the bots that
//! take empty seats.
class Accounts {
public:
    static constexpr int FirstBot = 101, BotCount = 24;
    static constexpr int FirstPlayer = 1001, PlayerCount = 300;
    static constexpr int FirstPerson = 100001;

    Accounts(Server& server, Wallet& wallet);

    const QList<Account>& all() const { return m_state.accounts; }
    //! Null for an unknown id. Good until an account is added.
    Account* find(int id);
    //! The same, but refuses the call.
    Account& get(int id);
    template <class Is>
    Account* findIf(Is is) {
        const auto found = std::find_if(m_state.accounts.begin(), m_state.accounts.end(), is);
        return found == m_state.accounts.end() ? nullptr : &*found;
    }
    Account& add();
    void onAdded(std::function<void(int user)> callback) { m_added = std::move(callback); }

    static bool isBot(int id) { return id >= FirstBot && id < FirstBot + BotCount; }
    bool isOnline(const Account& account) const;
    //! Tells who has a real-time connection; such a user is online whenever they last asked for something.
    void setIsConnected(std::function<bool(int user)> isConnected) { m_isConnected = std::move(isConnected); }
    bool mayEnterReferralCode(const Account& account) const;

    //! The record as its owner gets it, and as everyone else does: without addresses.
    User ownView(int id);
    User publicView(int id);

private:
    //! Adds the bots and players that are missing: all in a new world.
    void populate();
    QList<Bot> getBots(const Call& call);

    Server& m_server;
    Wallet& m_wallet;
    AccountsState m_state;
    std::function<void(int)> m_added = [](int) {};
    std::function<bool(int)> m_isConnected = [](int) { return false; };
};

} // namespace platform
