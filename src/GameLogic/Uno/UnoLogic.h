#pragma once

#include "LogicUnoPlayer.h"
#include "LogicUnoTable.h"

#include "GameLogic/Random.h"

#include <QList>

#include <memory>
#include <vector>

namespace gamelogic {

//! A game of UNO without a screen. Every card is always in one place: a hand, the draw pile or the table.
//! Refused requests change nothing and say so in their result. Used on one thread.
class UnoLogic {
public:
    //! A new game for 2 to 8 seats, its first player drawn, no card dealt yet. `random` must outlive it.
    UnoLogic(int PlayersCount, Random& random);
    UnoLogic(const UnoLogic&) = delete;
    UnoLogic& operator=(const UnoLogic&) = delete;

    int GetTurn();
    //! Gives the turn to a seat, or moves it on by `nubmerPlus` seats in the direction of play.
    int SetTurn(int newturn = -1, int nubmerPlus = 1, int Zarib = 1);
    //! Deals `nubmer` cards a seat and turns up the start card, always a number: the cards of seat 0, of seat
    //! 1 and so on, and the start card last.
    QList<int> GiveStartCards(int nubmer);

    QList<QList<int>> GetPlayersCard() const;     //!< every hand, by seat
    QList<QList<int>> GetTurnPlayerCards() const; //!< the hand of the seat to play alone
    //! The seats by the number of cards left, the fewest first.
    QList<int> PlayersWinSortting() const;

    //! Takes a random card out of the draw pile; none when it is empty.
    LogicUnoCard* DrawCard();

    Random& random;
    std::unique_ptr<LogicUnoTable> table;
    std::vector<std::unique_ptr<LogicUnoCard>> cards; //!< by index
    std::vector<LogicUnoCard*> Ussedcards;            //!< as they were dealt, the start card last
    std::vector<std::unique_ptr<LogicUnoPlayer>> players;
    int turn = -1;
    int FinishGame = -1; //!< the seat that has no card left
};

} // namespace gamelogic
