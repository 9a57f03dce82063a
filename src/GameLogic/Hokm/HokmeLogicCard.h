#pragma once

#include <QString>

#include <vector>

namespace gamelogic {

enum class HokmeCardMode : int { none = -1, Pik = 0, Khesht = 1, Ghishniz = 2, Del = 3 };

//! The name of a suit as the logs write it.
QString nameOf(HokmeCardMode mode);

//! One card of the deck. `Score` is its strength in the current round: the plain value, a hundred times that
//! for a trump, and reversed when low cards win.
struct HokmeLogicCard {
    using CardMode = HokmeCardMode;

    int listindex = 0;  //!< its number in the deck, which scene and wire use too
    int BasicScore = 0; //!< 1 for the two up to 13 for the ace
    int Score = 0;
    int MyPlayer = -1; //!< the chair that holds or played it, -1 in the stock
    CardMode mode = CardMode::none;
    bool IsActive = false; //!< may be played now

    void fillMethods(int _Score, int _MyPlayer, CardMode _mode, bool _IsActive) {
        BasicScore = Score = _Score;
        MyPlayer = _MyPlayer;
        mode = _mode;
        IsActive = _IsActive;
    }
};

using HokmeLogicCards = std::vector<HokmeLogicCard*>;

//! A chair with its hand, in the order in which it was dealt.
struct HokmeLogicUser {
    int index = 0;
    int Dast = 0;
    bool isused = false;
    HokmeLogicCards Cards;
};

} // namespace gamelogic
