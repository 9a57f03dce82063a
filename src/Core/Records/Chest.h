#pragma once

#include "Core/Records/Field.h"

//! The stake that a room asks of each player.
struct Chest {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(QString, Name);
    FIELD(QString, Description);
    FIELD(std::optional<int>, IdMainUnit); //!< unit of the price
    FIELD(std::optional<qint64>, Price);
    FIELD(std::optional<double>, RewardPercent);
};

//! What a chest gives for one outcome of the game.
struct ChestDetail {
    Q_GADGET
public:
    enum class State : quint8 { None = 0, Win = 1, Lose = 2, Draw = 3 };

    FIELD(int, Id) = 0;
    FIELD(std::optional<int>, IdChest);
    FIELD(std::optional<int>, IdMainUnit);
    FIELD(std::optional<double>, MainUnitRewardPercent);
    FIELD(State, state) = State::None;
};

struct ChestDetailsWeight {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(std::optional<double>, RewardTier);
    FIELD(std::optional<double>, Chance);
};

//! A chest that a game offers.
struct ChestGame {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(std::optional<int>, GameId);
    FIELD(std::optional<int>, ChestId);
};
