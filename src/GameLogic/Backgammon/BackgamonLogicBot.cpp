/*
 * Sets up a computer player in one of two forms and has it choose its moves. With an evaluator
 * flag set, BestPlay leaves the choice to AskEvaluator; without one, the constructor builds
 * helpers that make, simulate, score and pick moves. SimulationCopy tells the match whether there
 * is a copy to keep in step.
 */
#include "BackgamonLogicBot.h"

#include "BackgamonLogicBot_GameSimulation.h"
#include "BackgamonLogicBot_MakeAllMoves.h"
#include "BackgamonLogicBot_PickMoves.h"
#include "BackgamonLogicBot_SetScoreToBotMove.h"

namespace gamelogic {

BackgamonLogicBot::BackgamonLogicBot(BackgamonLogic_Player& botplayer, BackgamonLogic& logic,
                                     Difficulty _difficulty, bool Use_PlyNet, bool Use_OutcomeNet)
    : MyPlayer(botplayer), Logic(logic), _difficulty(_difficulty), use_PlyNet(Use_PlyNet),
      use_OutcomeNet(Use_OutcomeNet) {
    if (use_PlyNet || use_OutcomeNet) return;
    _botmakeallmoves = std::make_unique<BackgamonLogicBot_MakeAllMoves>(*this);
    _gamesimulation = std::make_unique<BackgamonLogicBot_GameSimulation>(logic, *this);
    // 1 - index is the opponent's seat, so both players must already be in the model.
    _setscoretobotmove = std::make_unique<BackgamonLogicBot_SetScoreToBotMove>(
        *this, botplayer, *logic.players[1 - botplayer.index]);
    _pickmoves =
        std::make_unique<BackgamonLogicBot_PickMoves>(*this, static_cast<float>(_difficulty), 0.0f, true);
}

BackgamonLogicBot::~BackgamonLogicBot() = default;

BackgamonLogic* BackgamonLogicBot::SimulationCopy() const {
    // The flags are tested along with the pointer: a flag set after construction hides the copy
    // even though it exists.
    return !use_PlyNet && !use_OutcomeNet && _gamesimulation ? _gamesimulation->logicClone.get() : nullptr;
}

void BackgamonLogicBot::BestPlay(const std::vector<BackgamonLogic_Dice*>& Dices) {
    if (use_OutcomeNet || use_PlyNet) return AskEvaluator(Dices);
    if (!_gamesimulation) { // the flags were cleared on a bot that was made with an evaluator
        SelectedMove = {};
        return AddLog(QStringLiteral("Errore!"), QStringLiteral("Moves Are Null ;( !"));
    }
    _botmakeallmoves->MakeMoves(Dices);
    _pickmoves->PickMove();
}

void BackgamonLogicBot::AddLog(const QString& PlaceName, const QString& log) {
    logs.append(QStringLiteral("\n >%1 : %2.").arg(PlaceName, log));
}

} // namespace gamelogic
