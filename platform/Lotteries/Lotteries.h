#pragma once

#include "Core/Records/Lottery.h"
#include "Core/Records/LotteryLeaderboard.h"
#include "platform/Accounts/Accounts.h"
#include "platform/Economy/Wallet.h"

namespace platform {

struct LotteryTickets {
    Q_GADGET
    FIELD(int, userId) = 0;
    FIELD(int, lotteryId) = 0;
    FIELD(qint64, amount) = 0;
    FIELD(bool, isDrawn) = false; //!< over, and the first prize is paid
    FIELD(bool, isPaid) = false;  //!< so are the others, which earlier versions left out
};

struct LotteriesState {
    Q_GADGET
    FIELD(QList<LotteryTickets>, tickets); //!< of people; the others' follow from the time
    FIELD(QString, secret);                //!< decides the draws; nobody is ever told
    FIELD(DateTime, secretSince);          //!< lotteries that were over by then were drawn without it
};

//! Lotteries follow each other without end, two at a time: one of a week for a single game, and one of four
//! weeks for several. Tickets are won by playing, and those that are given away count in the longer one; at
//! the end each unlocked prize goes to one of them.
class Lotteries {
public:
    Lotteries(Server& server, Accounts& accounts, Wallet& wallet);

    //! The id of the lottery of four weeks that runs at this time.
    static int monthlyCupAt(DateTime time);
    //! Whether a lottery runs that counts this game.
    bool runsFor(int gameId) const { return !runningFor(gameId).isEmpty(); }
    //! Credits a game: the tickets go to the lotteries that run and count it.
    void addTickets(int user, int gameId, qint64 amount);

private:
    struct Event;

    //! The next one of each kind is announced already.
    bool exists(int id) const;
    Event event(int id) const;
    QList<int> currentIds() const;
    QList<int> runningFor(int gameId) const;
    void credit(int user, int lotteryId, qint64 amount);
    qint64 ticketsOf(int user, const Event& event) const;
    //! Who holds tickets, most first.
    QList<std::pair<int, qint64>> standings(const Event& event) const;
    //! Who won the prize at this place of the ladder when the lottery was over; 0 for nobody.
    int winnerOf(int prize, const Event& event, const QList<std::pair<int, qint64>>& standings) const;
    //! The winning one of so many tickets.
    qint64 draw(int prize, const Event& event, qint64 tickets) const;
    //! Prizes go to their winner by themselves.
    void payWinner(int user);
    LotteryModel model(int id, int user) const;

    QList<LotteryModel> getAll(const Call& call) const;
    LotteryModel getOne(const Call& call) const;
    QList<LotteryModel> getTickets(const Call& call) const;
    LotteryLeaderboardResponse getLeaderboard(const Call& call) const;
    QList<LotteryHistoryDto> getHistory(const Call& call) const;
    QList<LotteryWinnerItemDto> getWinners(const Call& call) const;

    Server& m_server;
    Accounts& m_accounts;
    Wallet& m_wallet;
    LotteriesState m_state;
};

} // namespace platform
