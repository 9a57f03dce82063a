#pragma once

#include "Core/Records/Field.h"

struct PrizeGameResult {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(qint64, GameResultId) = 0;
    FIELD(std::optional<int>, MainUnitId); //!< the main unit won
    FIELD(std::optional<qint64>, Amount);
};

//! One player's result of a finished game; a list of them ends every game.
struct GameResult {
    Q_GADGET
public:
    enum class State : quint8 { None = 0, Win = 1, Lose = 2, Draw = 3 };

    FIELD(qint64, Id) = 0;
    FIELD(qint64, RoomId) = 0;
    FIELD(std::optional<int>, UserId);
    FIELD(std::optional<quint8>, ChairNumber);
    FIELD(std::optional<int>, Rank); //!< place in the game
    FIELD(std::optional<int>, Level);
    FIELD(std::optional<qint64>, Score);
    FIELD(State, GameState) = State::None;
    FIELD(std::optional<DateTime>, InsertDateTime);
    FIELD(std::optional<int>, GameId);
    FIELD(std::optional<int>, StandingPriority);
    FIELD(bool, IsLottery) = false; //!< the game counted for a lottery
    FIELD(QList<::PrizeGameResult>, prizeGameResults);
};
