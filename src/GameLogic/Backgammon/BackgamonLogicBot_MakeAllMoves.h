#pragma once

#include "BackgamonLogicBot_BotMove.h"
#include "BackgamonLogic_DiceManager.h"

namespace gamelogic {

class BackgamonLogicBot;

//! Lists the checker moves that a roll allows, each with its score: the first 501 found, depth first.
//! Every sequence counts, also one that could go on.
class BackgamonLogicBot_MakeAllMoves {
public:
    explicit BackgamonLogicBot_MakeAllMoves(BackgamonLogicBot& head) : head(head) {}

    //! Renews `Moves` for the roll that the simulation copy already holds. Only the number of `Dices` is
    //! used.
    void MakeMoves(const std::vector<BackgamonLogic_Dice*>& Dices);
    void GenerateMovesRecursive(BackgamonLogicBot_BotMove& currentMove, int remainingDepth);
    //! Records a copy of the sequence with the score of the position that the simulation copy shows.
    void AddToMovesList(const BackgamonLogicBot_BotMove& newMove);

    std::vector<BackgamonLogicBot_BotMove> Moves;
    BackgamonLogicBot& head;
};

} // namespace gamelogic
