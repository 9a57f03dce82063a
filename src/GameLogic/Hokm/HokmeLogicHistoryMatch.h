#pragma once

#include "Core/Records/Field.h"

namespace gamelogic {

//! A decided trick: the card of each chair, who led, who took it, and its number in the round from 1.
struct HokmeLogicHistoryMatch {
    Q_GADGET
public:
    HokmeLogicHistoryMatch() = default;
    HokmeLogicHistoryMatch(int card0, int card1, int card2, int card3, int starter, int winner,
                           int matchNumber)
        : Player_0_CardIndex(card0), Player_1_CardIndex(card1), Player_2_CardIndex(card2),
          Player_3_CardIndex(card3), starter(starter), winner(winner), MatchNumber(matchNumber) {}

    FIELD(int, Player_0_CardIndex) = 0;
    FIELD(int, Player_1_CardIndex) = 0;
    FIELD(int, Player_2_CardIndex) = 0;
    FIELD(int, Player_3_CardIndex) = 0;
    FIELD(int, starter) = 0;
    FIELD(int, winner) = 0;
    FIELD(int, MatchNumber) = 0;

    bool operator==(const HokmeLogicHistoryMatch&) const = default;
};

} // namespace gamelogic
