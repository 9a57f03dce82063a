#pragma once

#include "BackgamonLogicBot_BotMove.h"
#include "BackgamonLogicBot_Difficulty.h"
#include "BackgamonLogic_DiceManager.h"

namespace gamelogic {

class BackgamonLogicBot_GameSimulation;
class BackgamonLogicBot_MakeAllMoves;
class BackgamonLogicBot_PickMoves;
class BackgamonLogicBot_SetScoreToBotMove;

//! Chooses the moves of one seat. When its side has rolled, it leaves the play for the whole roll in
//! SelectedMove, from which the caller takes and plays one step after the other.
//!
//! An evaluator decides, or, with both flags off, a heuristic that tries every move on a copy of the match.
class BackgamonLogicBot {
public:
    using Difficulty = BackgamonLogicBot_Difficulty;

    BackgamonLogicBot(BackgamonLogic_Player& botplayer, BackgamonLogic& logic,
                      Difficulty _difficulty = Difficulty::Normal, bool Use_PlyNet = false,
                      bool Use_OutcomeNet = true);
    ~BackgamonLogicBot();

    //! Called after each roll that leaves something to play.
    void BestPlay(const std::vector<BackgamonLogic_Dice*>& Dices);

    void AddLog(const QString& PlaceName, const QString& log);

    //! The copy that the match keeps in step for this bot; null for a bot with an evaluator.
    BackgamonLogic* SimulationCopy() const;

    BackgamonLogic_Player& MyPlayer;
    BackgamonLogic& Logic;
    Difficulty _difficulty; //!< of the evaluators; the heuristic keeps the one it was made with
    QStringList logs{QStringLiteral("BLB logs : ")};
    BackgamonLogicBot_BotMove SelectedMove;
    bool use_PlyNet;
    bool use_OutcomeNet; //!< goes before use_PlyNet

    // Only of a heuristic bot
    std::unique_ptr<BackgamonLogicBot_MakeAllMoves> _botmakeallmoves;
    std::unique_ptr<BackgamonLogicBot_GameSimulation> _gamesimulation;
    std::unique_ptr<BackgamonLogicBot_SetScoreToBotMove> _setscoretobotmove;
    std::unique_ptr<BackgamonLogicBot_PickMoves> _pickmoves;
};

} // namespace gamelogic
