#pragma once

//! Writes to the log when a hand shows fewer cards than it holds.
class GameStatusDebugger {
public:
    //! After every card laid on the table.
    void FixGameStatus() const;
};
