#pragma once

#include "LogicUnoModes.h"

#include <QString>

namespace gamelogic {

class LogicUnoPlayer;

//! One card of the deck; `index` is its place there and its name everywhere.
class LogicUnoCard {
public:
    using CardColor = LogicUnoModes::CardColor;
    using CardAbility = LogicUnoModes::CardAbility;
    using CardState = LogicUnoModes::CardState;

    explicit LogicUnoCard(int index);

    void CardActive(bool activity) { active = activity; }
    //! Nothing to do without a screen.
    void MoveCard(bool /*IsPlayerAct*/ = false) {}

    bool IsWild() const { return LogicUnoModes::IsWild(ability); }

    LogicUnoPlayer* myPlayer = nullptr; //!< who holds it; none in a pile
    QString name;                       //!< "Red_7"
    int index;
    int value;
    bool active = false; //!< may be played now
    CardColor color;
    CardAbility ability;
    CardState state = CardState::none;
};

} // namespace gamelogic
