#pragma once

#include "platform/Tables/GameReferee.h"

class RandomSource;

namespace platform {

//! A game that the server can referee.
struct RefereedGame {
    using TodoEnum = ObjectForSend::TodoEnum;

    int game;             //!< online id
    TodoEnum first, last; //!< its messages have the codes between these
    TodoEnum ready;       //!< sent when a player sees the table
    std::function<std::unique_ptr<GameReferee>(Table, RandomSource&)> make;
};

//! A new game is one more line here. The others open and close, and nothing is at stake in them.
const QList<RefereedGame>& refereedGames();
//! Null for a game without a referee.
const RefereedGame* refereedGame(int game);

} // namespace platform
