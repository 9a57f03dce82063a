#pragma once

#include "GameLogic/Random.h"

#include <QList>

#include <array>
#include <vector>

namespace gamelogic {

struct SnakeAndLaddersLogicCell {
    int index = 0;
    const SnakeAndLaddersLogicCell* nextcell = nullptr; //!< where a ladder or snake leads from here
};

struct SnakeAndLaddersLogicPlayer {
    int index = 0;
    const SnakeAndLaddersLogicCell* Mycell = nullptr; //!< none before its first roll
    int cellIndex() const { return Mycell ? Mycell->index : -1; }
};

//! Snakes and Ladders: 100 cells, 17 jumps, and the last cell to be reached exactly. Used on one thread.
class SnakeAndLaddersLogic {
public:
    struct Jump {
        int from, to;
    };
    static constexpr int cellscount = 100;
    static constexpr std::array<Jump, 17> Jumps{{{3, 13},
                                                 {8, 30},
                                                 {19, 36},
                                                 {20, 41},
                                                 {27, 83},
                                                 {35, 56},
                                                 {50, 72},
                                                 {70, 91},
                                                 {79, 98},
                                                 {46, 25},
                                                 {48, 10},
                                                 {57, 40},
                                                 {60, 18},
                                                 {85, 23},
                                                 {92, 72},
                                                 {94, 74},
                                                 {97, 77}}};

    //! `random` draws the first turn and the rolls, and must outlive the game. With `Gift_6_Active` a six
    //! earns another roll.
    SnakeAndLaddersLogic(int playersCount, Random& random, bool Gift_6_Active = false);
    SnakeAndLaddersLogic(const SnakeAndLaddersLogic&) = delete;
    SnakeAndLaddersLogic& operator=(const SnakeAndLaddersLogic&) = delete;

    //! The seat to roll; the first call draws it.
    int GetFirstTurn();
    //! Rolls for the seat on turn and moves it. Returns the roll and the cell reached, before any jump.
    QList<int> TakeDice_And_MovePlayer();
    //! Every seat's cell in seat order, -1 off the board; only zeros while the seat to roll is off the board.
    QList<int> GetPlayersCell() const;
    void ChangeTurn();
    //! Brings `Players_Cell_Index` up to date.
    void Fill_Players_Cell_Index();

    std::vector<SnakeAndLaddersLogicCell> cells;
    std::vector<SnakeAndLaddersLogicPlayer*>
        players;                   //!< in seat order; in ranking order once the game is over
    QList<int> Players_Cell_Index; //!< every seat's cell before the last roll
    int turn = -1;
    int Dice = 0; //!< the roll in progress
    bool finishGame = false;
    const bool Gift_6_Active;
    bool Gift_turn = false; //!< a bonus roll is owed

private:
    void CreateCells();
    void CreatePlayers(int count);

    std::vector<SnakeAndLaddersLogicPlayer> seats;
    Random& random;
};

} // namespace gamelogic
