#pragma once

#include "BackgamonLogic_DiceManager.h"

namespace gamelogic {

class BackgamonLogicBot;

//! The board on which a heuristic bot tries its moves: a copy of the match, kept in step with it.
class BackgamonLogicBot_GameSimulation {
public:
    BackgamonLogicBot_GameSimulation(const BackgamonLogic& backgammonlogicvariable, BackgamonLogicBot& Head)
        : logicClone(backgammonlogicvariable.Copy()), head(Head) {}

    void CloneTakeDice(int ChairNumber, int FirstDice, int SecondDice);
    bool CloneMoveNut(int dice_index, int LineIndex);
    void CloneGetUndo();
    void CloneUndoMove(int count);
    void CloneUndoAllMoves();
    void CloneGetDone(int chairnumber);

    //! The copy's own list of dice in play, which moves and undos change and reorder.
    std::vector<BackgamonLogic_Dice*>& GetActiveDices();
    //! The lines that a checker may leave by a die of that value.
    std::vector<BackgamonLogic_Line*> GetAccessNuts(int dice);
    //! Puts the checkers where the match has them, on the lines that differ.
    void UpdateGameClone();

    std::unique_ptr<BackgamonLogic> logicClone;
    BackgamonLogicBot& head;
};

} // namespace gamelogic
