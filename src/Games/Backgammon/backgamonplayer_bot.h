#pragma once

#include "Host/Frame/Routine.h"

class backgamon_line;
class backgamon_player;

//! Plays a bot's seat on the table as a user would: it waits for the board to settle, then rolls, moves one
//! checker or ends the turn. The moves are those that the rules model's bot has planned for the roll.
class backgamonplayer_bot {
public:
    explicit backgamonplayer_bot(backgamon_player& player) : player(player) {}

    //! Starts a run of one action, unless one is on its way.
    void Play();

private:
    host::Routine Play_Bot();
    bool mayAct() const;
    void _Bot_ClickDice();
    void _Bot_ClickLine();
    //! The rearmost checker that a die can move, when there is no usable plan.
    void PickRandom();
    void _Bot_ClickDone();
    bool play(int dieIndex, int lineIndex);
    void BotMove_Log() const;

    backgamon_player& player;
    host::RoutineHandle m_run;
};
