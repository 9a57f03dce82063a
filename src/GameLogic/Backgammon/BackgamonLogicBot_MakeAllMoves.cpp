#include "BackgamonLogicBot_MakeAllMoves.h"

#include "BackgamonLogicBot.h"
#include "BackgamonLogicBot_GameSimulation.h"
#include "BackgamonLogicBot_SetScoreToBotMove.h"

namespace gamelogic {

void BackgamonLogicBot_MakeAllMoves::MakeMoves(const std::vector<BackgamonLogic_Dice*>& Dices) {
    Moves.clear();
    head._gamesimulation->UpdateGameClone();
    BackgamonLogicBot_BotMove none;
    GenerateMovesRecursive(none, static_cast<int>(Dices.size()));
    head.AddLog(QStringLiteral("BLB_MakeAllMoves"),
                QStringLiteral("All Moves Created. Total: %1").arg(Moves.size()));
}

void BackgamonLogicBot_MakeAllMoves::GenerateMovesRecursive(BackgamonLogicBot_BotMove& currentMove,
                                                            int remainingDepth) {
    constexpr std::size_t limit = 500;
    if (Moves.size() > limit) return;
    if (!currentMove.Moves.isEmpty()) AddToMovesList(currentMove);
    if (remainingDepth < 1) return;

    BackgamonLogicBot_GameSimulation& simulation = *head._gamesimulation;
    const std::vector<BackgamonLogic_Dice*>& dice = simulation.GetActiveDices();
    if (dice.empty()) head.logs.append(QStringLiteral("0"));
    // A move takes its die off this list and the undo puts it back at the end, so the die at a position is
    // read afresh each time. The order of the candidates, which decides between equal scores, comes from
    // that.
    for (std::size_t position = 0; position < dice.size(); ++position) {
        for (const BackgamonLogic_Line* line : simulation.GetAccessNuts(dice[position]->dice)) {
            const int dieIndex = dice[position]->index;
            if (!simulation.CloneMoveNut(dieIndex, line->index)) continue;
            currentMove.AddMove(line->index, dieIndex);
            GenerateMovesRecursive(currentMove, remainingDepth - 1);
            simulation.CloneUndoMove(1);
            currentMove.RemoveAtLast();
        }
    }
}

void BackgamonLogicBot_MakeAllMoves::AddToMovesList(const BackgamonLogicBot_BotMove& newMove) {
    if (newMove.Moves.isEmpty()) return;
    BackgamonLogicBot_BotMove candidate;
    candidate.Score = newMove.Score;
    candidate.Moves = newMove.Moves;
    candidate.index = static_cast<int>(Moves.size());
    head._setscoretobotmove->SetScore(candidate, *head._gamesimulation->logicClone);
    Moves.push_back(std::move(candidate));
}

} // namespace gamelogic
