#pragma once

#include "BackgamonLogic_DiceManager.h"

#include <optional>

namespace gamelogic {

//! Carries out a bot's turns, one step a call: the caller decides how long to wait between them.
//!
//! The steps are those that the seat's move bot has planned. A seat without a plan, and a planned step that
//! the rules refuse, is played by the rearmost checker that can move.
class BackgammonSeatPlayer {
public:
    explicit BackgammonSeatPlayer(BackgamonLogic& model) : model(model) {}

    struct Step {
        enum Kind {
            Roll,
            Move,
            Done,
            Stuck, //!< the match is over, or an offered double awaits its answer
        };
        Kind kind = Stuck;
        int line = 0; //!< of a move: the line left and the index of the die
        int die = 0;
        bool planned = false;
        bool refused = false; //!< a planned step was refused, and this one taken in its place
    };

    //! Acts for the seat to move.
    Step Next();

    //! Whether the seat to move, which is about to roll, does well to double the stakes first.
    bool WantsDouble() const;
    //! Whether it does well to play on for the double that it was offered.
    bool TakesDouble() const;

private:
    //! What the position is worth to a seat that is about to roll, in points; none without the networks.
    std::optional<float> Equity(int seat) const;
    Step Fallback(int preferredDie);

    BackgamonLogic& model;
};

} // namespace gamelogic
