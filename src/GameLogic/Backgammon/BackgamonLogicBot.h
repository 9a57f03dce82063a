#pragma once

#include "BackgamonLogicBot_BotMove.h"
#include "BackgamonLogicBot_Difficulty.h"
#include "BackgamonLogic_DiceManager.h"
#include "PlyNetAnswer.h"

namespace VelkPlyNet {
class PlyNetBot;
}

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

    //! Checkers by line and on the bars, as the evaluators take them.
    void ReadBoard(std::vector<int>& whitePoints, int& whiteBar, std::vector<int>& blackPoints,
                   int& blackBar) const;
    //! Asks the evaluators. What they throw reaches the caller.
    PlyNetAnswer _Use_OutcomeNet(const std::vector<int>& whitePoints, int whiteBar,
                                 const std::vector<int>& blackPoints, int blackBar, int die1, int die2,
                                 bool whiteToMove);
    PlyNetAnswer _Use_PlyNet(const std::vector<int>& whitePoints, int whiteBar,
                             const std::vector<int>& blackPoints, int blackBar, int die1, int die2,
                             bool whiteToMove, int plies = 1);

    //! From the evaluator's points (white's 1..24, 0 the bar, below 0 borne off) to the model's lines.
    static int ToGameLine(int plyNetPoint, bool isSource, bool whiteToMove);
    static QString Describe(const PlyNetAnswer& answer);
    //! Finds a die of the roll for each step.
    static BackgamonLogicBot_BotMove ToSelectedMove(const PlyNetAnswer& answer,
                                                    const std::vector<BackgamonLogic_Dice*>& dices);
    //! The one of the process, loaded by the first call that succeeds.
    static VelkPlyNet::PlyNetBot& GetPlyNet();

    void AddLog(const QString& PlaceName, const QString& log);

    //! The copy that the match keeps in step for this bot; null for a bot with an evaluator.
    BackgamonLogic* SimulationCopy() const;

    BackgamonLogic_Player& MyPlayer;
    BackgamonLogic& Logic;
    Difficulty _difficulty; //!< of the evaluators; the heuristic keeps the one it was made with
    QStringList logs{QStringLiteral("BLB logs : ")};
    BackgamonLogicBot_BotMove SelectedMove;
    PlyNetAnswer LastPlyNetPlay; //!< the last answer of either evaluator
    bool use_PlyNet;
    bool use_OutcomeNet; //!< goes before use_PlyNet

    // Only of a heuristic bot
    std::unique_ptr<BackgamonLogicBot_MakeAllMoves> _botmakeallmoves;
    std::unique_ptr<BackgamonLogicBot_GameSimulation> _gamesimulation;
    std::unique_ptr<BackgamonLogicBot_SetScoreToBotMove> _setscoretobotmove;
    std::unique_ptr<BackgamonLogicBot_PickMoves> _pickmoves;

private:
    void AskEvaluator(const std::vector<BackgamonLogic_Dice*>& Dices);
};

} // namespace gamelogic
