#pragma once

#include "Core/Records/Economy.h"
#include "platform/Server/Server.h"

namespace platform {

//! Currencies and counters, numbered as in the catalogue of main units.
enum class Unit : quint8 {
    Coin = 1,
    Gem = 2,
    Ticket = 3,
    Rank = 4,
    Level = 5,
    SpinnerTicket = 6,
    WatchedVideo = 7,
    InviteScore = 8,
    Score = 9,
};

//! The balances of one user, each at the place of its unit; place 0 is unused.
struct Purse {
    Q_GADGET
    FIELD(int, id) = 0; //!< the user
    FIELD(QList<qint64>, amounts);
};

struct Transaction {
    Q_GADGET
    FIELD(qint64, id) = 0;
    FIELD(int, userId) = 0;
    FIELD(quint8, unit) = 0;
    FIELD(qint64, amount) = 0; //!< negative: spent
    FIELD(QString, reason);
    FIELD(::DateTime, time);
};

struct WalletState {
    Q_GADGET
    FIELD(QList<Purse>, purses);
    FIELD(QList<Transaction>, transactions); //!< the latest ones
    FIELD(qint64, lastTransactionId) = 0;
};

//! Who has how much. Everyone begins with the initial amounts of the catalogue; no balance falls below 0.
class Wallet {
public:
    explicit Wallet(Server& server);

    static const QList<MainUnit>& units();

    qint64 amount(int user, Unit unit);
    void add(int user, Unit unit, qint64 amount, const QString& reason);
    //! Adds what the platform gives away: the prizes of calendar, wheel, videos and channels.
    void give(int user, Unit unit, qint64 amount, const QString& reason);
    //! False, and nothing changes, when the user has less.
    [[nodiscard]] bool spend(int user, Unit unit, qint64 amount, const QString& reason);
    List<UserMainUnit> rows(int user);

    //! Called before a wallet is read, for what grows with time.
    void onReading(std::function<void(int user)> callback) { m_reading.append(std::move(callback)); }
    //! Called after a balance changed.
    void onChanged(std::function<void(int user)> callback) { m_changed.append(std::move(callback)); }
    //! Called after give().
    void onGift(std::function<void(int user, Unit, qint64 amount)> callback) { m_gift = std::move(callback); }

private:
    static void fill(Purse& purse);
    Purse& purse(int user);
    void prepare(int user);
    void change(int user, Unit unit, qint64 amount, const QString& reason);

    List<UserMainUnit> getWallet(const Call& call) { return rows(call.user); }
    QList<MainUnit> getUnits(const Call&) const { return units(); }

    Server& m_server;
    WalletState m_state;
    QList<std::function<void(int)>> m_reading;
    bool m_isPreparing = false;
    QList<std::function<void(int)>> m_changed;
    std::function<void(int, Unit, qint64)> m_gift = [](int, Unit, qint64) {};
};

} // namespace platform
