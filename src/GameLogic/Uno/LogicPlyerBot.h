#pragma once

#include "LogicUnoModes.h"

#include <optional>

namespace gamelogic {

class LogicUnoPlayer;

//! Decides a seat's next step; who asks carries it out.
class LogicPlyerBot {
public:
    using CardColor = LogicUnoModes::CardColor;

    explicit LogicPlyerBot(LogicUnoPlayer& player) : myplayer(player) {}

    //! The message that a player would send: to play `CardIndex` (a wild card in `Color`) or to draw. 403
    //! when the seat is not to play.
    int MoveByState();
    void SetMoveValues();
    //! The colour of the first card that has one.
    CardColor BotPickColor();

    LogicUnoPlayer& myplayer;
    std::optional<int> Color;
    std::optional<int> CardIndex;
};

} // namespace gamelogic
