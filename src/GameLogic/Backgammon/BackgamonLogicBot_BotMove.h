#pragma once

#include <QList>
#include <QString>

#include <optional>
#include <utility>

namespace gamelogic {

//! A position as lists of checkers by line. Declared for a candidate's snapshot; nothing fills it.
struct BackgamonLogicBot_GameState {
    enum class gamestate : int { NormalGame = 0, PassEachOther = 1 };

    explicit BackgamonLogicBot_GameState(int MyPlayerIndex) : _MyPlayerIndex(MyPlayerIndex) {}
    void MakeGameCopy(const QList<QList<QList<int>>>&) {}

    int _MyPlayerIndex = -1;
    gamestate state = gamestate::NormalGame;
    QList<int> WinLine;
    QList<int> DeadLine;
    QList<int> EnemyWinLine;
    QList<int> EnemyDeadLine;
    QList<QList<int>> BoardLines;
};

//! A bot's play for one roll.
struct BackgamonLogicBot_BotMove {
    //! Adds a step: the line that the checker leaves and the index (not the value) of the die.
    void AddMove(int LineIndex, int Dice) { Moves.append({LineIndex, Dice}); }
    void RemoveAtLast() {
        if (!Moves.isEmpty()) Moves.removeLast();
    }

    int Score = 0; //!< of the position after the play; 0 for plays chosen by an evaluator
    int index = 0; //!< its place in the order of generation
    QString ScoreState = QStringLiteral("State : ");
    QList<std::pair<int, int>> Moves;
    std::optional<BackgamonLogicBot_GameState> State;
};

} // namespace gamelogic
