#pragma once

#include "BackgamonLogicBot_Difficulty.h"

#include "GameLogic/Random.h"

#include <QList>
#include <QString>
#include <QStringList>

#include <memory>
#include <vector>

namespace gamelogic {

class BackgamonLogic_DiceManager;
class BackgamonLogic_Douve;
class BackgamonLogic_Line;
class BackgamonLogic_Nut;
class BackgamonLogic_NutCreator;
class BackgamonLogic_Player;
class BackgamonLogicBot;

//! A backgammon match without a screen: board, checkers, players, dice, doubling record and bots.
//!
//! Seat 0 is white and moves up: it enters from its bar at -1, has its home on lines 18..23 and bears off
//! into its tray at 24. Seat 1 is black and moves down: bar 24, home 0..5, tray -1. Seat and colour have the
//! same number.
//!
//! A refused request returns false and changes nothing. Used on one thread.
class BackgamonLogic {
public:
    enum class Nutmode : int { none = -1, wite = 0, black = 1 };
    enum class NutState : int { Dead = -1, InBoard = 0, Win = 1 };

    //! A new match, won by the first to reach `MaximomRound` points. `random` draws the first mover, the dice
    //! and the bots' choices, and must outlive the match.
    explicit BackgamonLogic(int MaximomRound, Random& random, bool Player_0_bot = false,
                            bool Player_1_bot = false);
    ~BackgamonLogic();
    BackgamonLogic(const BackgamonLogic&) = delete;
    BackgamonLogic& operator=(const BackgamonLogic&) = delete;

    //! The seat to move; the first call draws it. No roll is accepted before.
    int GetTurn();
    int GetFirstTurn() { return GetTurn(); }
    //! Passes the turn and returns the new one; stays on the winner once the match is over.
    int SetTurn();

    void SetPlayersStates();
    void FalseKillers();
    void DeActiveLines();

    //! Ends the round when a side has borne off all its checkers. Run after every checker move.
    void ChackFinishGame();
    //! Scores a round for `winner` and sets up the next one, which the winner opens.
    void ResetGame(int winner, int Score);
    //! As ResetGame, and resets the simulation copies of the bots with it.
    void FinishRound(int winner, int Score);
    //! Extra points of a won round: 1 when the loser has borne off nothing, 2 when it also has a checker left
    //! on the winner's home lines.
    static int Mars_BlackMars(const std::vector<BackgamonLogic_Line*>& Winner_winlines,
                              const BackgamonLogic_Line& Looser_VictoryLine);

    //! Checker indices, bottom first, of the 24 board lines, the two trays and the two bars.
    QList<QList<QList<int>>> GetAllLinesData() const;
    //! Indices, then values of the dice in play.
    QList<QList<int>> GetActiveDicesData() const;

    //! Gives a seat without a bot one; does nothing for any other chair. A bot that uses neither evaluator
    //! follows the match on a copy of its own and must be set before the first roll.
    void SetPlayerBot(int playerChairNumber, bool use_PlyNet = false, bool use_OutcomeNet = true,
                      BackgamonLogicBot_Difficulty difficulty = BackgamonLogicBot_Difficulty::Normal);

    //! A simulation copy: the match's turn and counters on a board in the start position. It ends no round by
    //! itself and asks no bot.
    std::unique_ptr<BackgamonLogic> Copy() const;

    void LogSystem(const QString& log, const QString& Mode = {});

    // The dice engine reports each accepted operation, which the simulation copies of the bots repeat.
    void UpdateBotsLogic_ClickDice(int ChairNumber, int FirstDice, int SecondDice);
    void UpdateBotsLogic_MoveNut(int dice_index, int LineIndex);
    void UpdateBotsLogic_ClickUndo();
    void UpdateBotsLogic_ClickDone(int ChairNumber);

    //! Whether a number is a seat of the match: 0 or 1.
    static bool IsSeat(int chair) { return chair == 0 || chair == 1; }
    BackgamonLogic_Player& CurrentPlayer() const { return *players[turn]; }

    int turn = -1;
    int Round = 0;
    int MaximomRound = 1;
    int FinishGame = -1;      //!< the winner's seat once the match is over
    bool NeedToReset = false; //!< a round has ended and the board was set up again
    bool IsClone = false;
    std::unique_ptr<BackgamonLogic_DiceManager> dice_manager;
    std::unique_ptr<BackgamonLogic_NutCreator> nutcreator;
    std::unique_ptr<BackgamonLogic_Douve> Douve;
    std::vector<BackgamonLogic_Player*> players;
    std::vector<BackgamonLogic_Nut*> nuts; //!< a checker's Index is its position here
    std::vector<BackgamonLogic_Line*> board_lines;
    std::vector<BackgamonLogic_Line*> dead_lines;
    std::vector<BackgamonLogic_Line*> win_lines;
    std::vector<BackgamonLogicBot*> playersBot;
    QList<QList<QList<int>>> LinesState_BeforNutMove; //!< the last snapshot, as GetAllLinesData gives it
    QStringList LogicLogs;
    bool ResetBotTimer = false; //!< a turn has passed because no die could be played

    Random& random;

    // Lines, checkers and players live as long as the model; everything else refers to them.
    BackgamonLogic_Line* Own(std::unique_ptr<BackgamonLogic_Line> line);
    BackgamonLogic_Nut* Own(std::unique_ptr<BackgamonLogic_Nut> nut);
    BackgamonLogic_Player* Own(std::unique_ptr<BackgamonLogic_Player> player);

private:
    std::vector<std::unique_ptr<BackgamonLogic_Line>> ownedLines;
    std::vector<std::unique_ptr<BackgamonLogic_Nut>> ownedNuts;
    std::vector<std::unique_ptr<BackgamonLogic_Player>> ownedPlayers;
};

} // namespace gamelogic
