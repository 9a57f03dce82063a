#pragma once

#include "BackgamonLogic_Board.h"

namespace gamelogic {

class BackgamonLogic_Dice;

//! Works out, for a roll of two dice, from which lines a move by one die would leave the other without a
//! legal move. It records those lines on the dice and grades them; the course of a turn does not depend on
//! it.
class BackgamonLogic_DiceBlockerInNextMove {
public:
    BackgamonLogic_DiceBlockerInNextMove(BackgamonLogic_DiceManager& DiceManager, BackgamonLogic& Head);
    ~BackgamonLogic_DiceBlockerInNextMove();

    //! Does nothing unless two dice are in play and the player to move is neither on the bar nor bearing off.
    void run_checkdice_inNextmove();

    //! Renews the shadow board, on which moves are tried: the real lines never change.
    void CopyBoardData();
    //! Tries a move of the top checker, without hitting.
    void movenut(BackgamonLogic_Line& clicked_line, int dice);
    //! Takes such a move back.
    void BackNut(BackgamonLogic_Line& target_line, int dice);
    //! Whether a checker of that colour on the shadow board can move by the die.
    bool check_board_lines_mode(BackgamonLogic::Nutmode turn, int dice) const;
    bool CheckCanMoveInAffter(const BackgamonLogic_Line& line, int dice) const;
    void block_lines_in_dices();
    //! Marks one line of the real board, by its landing place alone.
    void CheckSingleLineActivity(BackgamonLogic_Line& line, int dice);
    void CheckDiceStateAfterNextMove() {}

    std::vector<BackgamonLogic_Line> LinesCopy;
    std::vector<BackgamonLogic_Line*> activeline;
    std::vector<BackgamonLogic_Line*> blockedline;
    std::vector<BackgamonLogic_Dice*> dices;
    BackgamonLogic_DiceManager& dicemanager;
    BackgamonLogic& head;

private:
    void Shift(BackgamonLogic_Line& from, int targetIndex);
};

} // namespace gamelogic
