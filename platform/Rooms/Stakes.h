#pragma once

#include "Core/Records/GameResult.h"
#include "platform/Economy/Wallet.h"
#include "platform/Games/Games.h"
#include "platform/Lotteries/Lotteries.h"

#include <map>

namespace platform {

//! What a player has paid for a game that is not decided.
struct Stake {
    Q_GADGET
    FIELD(qint64, roomId) = 0;
    FIELD(int, userId) = 0;
    FIELD(qint64, coins) = 0;
};

struct StakesState {
    Q_GADGET
    FIELD(QList<Stake>, stakes);
};

//! What games cost and bring, by the chests of the catalogue. Only people pay and are paid. Games that a
//! restart has cut short are paid back.
class Stakes {
public:
    Stakes(Server& server, Wallet& wallet, Games& games, Lotteries& lotteries);

    //! Whether a user has the price of this chest.
    bool canPay(int user, int chest);
    //! Takes the price from every player of a room, or nothing from anyone. Gives those who can't pay.
    QList<int> take(const ::Room& room);
    void giveBack(const ::Room& room, int user);
    //! Who leaves a running game has lost it, however it ends: they are settled at once, and not again.
    void forfeit(const ::Room& room, const ::Present& player);
    //! For a room that closes: what is still at stake goes back.
    void close(const ::Room& room);
    //! Pays the prizes, and counts the game for its players. States are by chair. `hasStayed` tells who was
    //! there at the end.
    QList<GameResult> settle(const ::Room& room, const QList<GameResult::State>& states,
                             const std::function<bool(int user)>& hasStayed);

private:
    bool isForLottery(const ::Room& room, const ::Present& player) const;
    //! Pays one player and counts their game; the result has no rank yet.
    GameResult settle(const ::Room& room, const ::Present& player, GameResult::State state, bool hasStayed);
    QList<PrizeGameResult> prizes(const ::Room& room, const ::Present& player, GameResult::State state);
    void pay(const ::Room& room, int user, const QList<PrizeGameResult>& prizes);
    void raiseLevel(int user);

    Server& m_server;
    Wallet& m_wallet;
    Games& m_games;
    Lotteries& m_lotteries;
    StakesState m_state;
    qint64 m_lastResult = 0;
    std::map<qint64, std::map<int, GameResult>> m_leavers; //!< by room and user
};

} // namespace platform
