#pragma once

#include <functional>
#include <vector>

//! How a hand lies: a row of slots, side by side up to a limit and closer together beyond it. Cards that may
//! be played can be followed by an empty slot, which sets them apart.
struct HandLayout {
    double pitch = 176; //!< from one slot to the next when they lie side by side
    int limit = 6;      //!< the most slots that do; more share the same width
    //! Whether a hand of `held` cards, `playable` of them to be played now, is set apart.
    std::function<bool(int playable, int held)> mayPart = [](int, int) { return false; };
    bool partsAfterLast = true; //!< also behind the row's last card

    //! The row of somebody whose cards lie face down.
    void SetAsOtherPlayers() {
        pitch = 50;
        limit = 13;
    }

    //! The distance that so many slots have.
    double pitchOf(int count) const {
        return count > limit && count > 1 ? (limit - 1) * pitch / (count - 1) : pitch;
    }
    //! The middles of the cards, from the row's middle. `playable` has an entry for every card.
    std::vector<double> places(const std::vector<bool>& playable, bool parted) const;
};

//! Where a suit stands in a hand whose suits follow each other in a circle, the trump last. 0 is leftmost.
constexpr int suitPlace(int suit, int trump, int suits = 4) { return (suit - trump - 1 + 2 * suits) % suits; }
