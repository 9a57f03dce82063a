#pragma once

#include "BackgamonLogicBot_BotMove.h"
#include "BackgamonLogic_Board.h"

#include <utility>

namespace gamelogic {

class BackgamonLogicBot;

enum class BackgamonLogicBot_GameTime : int { Early = 0, Mid = 1, Late = 2 };

//! The weight of a term by phase of the game.
struct BackgamonLogicBot_ScoringWeights {
    BackgamonLogicBot_ScoringWeights(int early, int mid, int late) : Early(early), Mid(mid), Late(late) {}
    int GetValue(BackgamonLogicBot_GameTime time) const;

    int Early;
    int Mid;
    int Late;
};

//! Scores a position for the bot's side as a sum of terms, most of them weighted by the phase of the game.
class BackgamonLogicBot_SetScoreToBotMove {
public:
    using GameTime = BackgamonLogicBot_GameTime;

    BackgamonLogicBot_SetScoreToBotMove(BackgamonLogicBot& Head, const BackgamonLogic_Player& player,
                                        const BackgamonLogic_Player& enemy);

    //! Scores the position of `GameClone` and adds an account of it to the candidate's ScoreState.
    void SetScore(BackgamonLogicBot_BotMove& botmove, const BackgamonLogic& GameClone);
    void SetGameTime();
    //! Whether the sides have passed each other. `boardLines` is not used.
    bool IsNoContactMode(const std::vector<BackgamonLogic_Line*>& boardLines,
                         const std::vector<BackgamonLogic_Line*>& deadLines) const;
    //! The pips that both sides together have to go.
    int GetNutsSpaceToWin() const;
    //! What a run of that many made points is worth.
    static int GetScoreForSequence(int length);

    int _BlockLine();
    int _BlockLine_SideBySide(const std::vector<BackgamonLogic_Line*>& boardLines);
    int _KillEnemyNut();
    int _SingleNutAtLine();
    int _SendNutsToWinLine();
    int _AriveToWinLines();
    int _PlayerNutsSpaceToWin();
    int _EscapeNut() const;

    const BackgamonLogic* _GameClone = nullptr;
    GameTime gametime = GameTime::Early;
    const BackgamonLogic_Player* _player;
    const BackgamonLogic_Player* _enemy;
    BackgamonLogicBot& head;
    std::vector<std::pair<QString, BackgamonLogicBot_ScoringWeights>> Weights; //!< by the name of their term
    bool IsNutsPassEachEnemies = false;
    QString state;

private:
    int Weight(QStringView term) const;
    bool Mistaken();
    void Trace(QStringView term, int count, int value);
};

} // namespace gamelogic
