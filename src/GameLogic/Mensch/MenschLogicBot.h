#pragma once

#include "MenschLogic.h"

namespace gamelogic {

//! Plays one seat of Mensch: captures first, then saves its nuts, then brings them in and on.
class MenschLogicBot {
public:
    MenschLogicBot(MenschLogicPlayer& player, MenschLogic& logicMensch);

    //! Rolls; due before every move. 0 when it is not the seat's turn.
    int ClickDice();
    //! Moves the nut that the bot likes best and returns its number among all nuts, or -1 when none was
    //! moved.
    int MoveBestNut();
    //! The same with the seat's first nut that may move.
    int MoveRandomNut();

private:
    bool FindAllowedNuts();
    int MoveNut(MenschLogicNut* nut);
    MenschLogicNut* BestNut() const;
    MenschLogicNut* killNut(bool InSecondHalfBoard) const;
    MenschLogicNut* EscapeFromTheEnemy(bool InSecondHalfBoard) const;
    MenschLogicNut* GoToSafeCell() const;
    MenschLogicNut* InsertingNut() const;
    MenschLogicNut* MoveFrontMostNut() const;

    const MenschLogicNut* EnemyOn(int position) const;

    MenschLogic& logic;
    MenschLogicPlayer& Player;
    std::vector<MenschLogicNut*> AllowedNuts; //!< during a decision
    int dice = 0;                             //!< the roll to be played
};

} // namespace gamelogic
