#pragma once

#include "Core/Records/Lottery.h"
#include "Core/Records/LotteryLeaderboard.h"
#include "platform/Accounts/Accounts.h"

namespace platform {

struct LotteryTickets {
    Q_GADGET
    FIELD(int, userId) = 0;
    FIELD(int, lotteryId) = 0;
    FIELD(qint64, amount) = 0;
};

struct LotteriesState {
    Q_GADGET
    FIELD(QList<LotteryTickets>, tickets); //!< of people; the others' follow from the time
};

//! Lotteries follow each other without end, two at a time: one of a week for a single game, and one of four
//! weeks for several. Tickets are won by playing; at the end each unlocked prize goes to one of them.
class Lotteries {
public:
    Lotteries(Server& server, Accounts& accounts);

    //! Credits a game: the tickets go to the lotteries that run and count it.
    void addTickets(int user, int gameId, qint64 amount);

private:
    struct Event;

    Event event(int id) const;
    QList<int> currentIds() const;
    qint64 ticketsOf(int user, const Event& event) const;
    //! Who holds tickets, most first.
    QList<std::pair<int, qint64>> standings(const Event& event) const;
    LotteryModel model(int id, int user) const;

    QList<LotteryModel> getAll(const Call& call) const;
    LotteryModel getOne(const Call& call) const;
    QList<LotteryModel> getTickets(const Call& call) const;
    LotteryLeaderboardResponse getLeaderboard(const Call& call) const;
    QList<LotteryHistoryDto> getHistory(const Call& call) const;
    QList<LotteryWinnerItemDto> getWinners(const Call& call) const;

    Server& m_server;
    Accounts& m_accounts;
    LotteriesState m_state;
};

} // namespace platform
