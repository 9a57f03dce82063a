#pragma once

#include "GameLogic/Backgammon/BackgamonLogic.h"

#include <functional>
#include <string>
#include <vector>

//! A bot that the program knows by name.
struct NamedBot {
    std::string name;
    //! Puts it on a seat of a new match.
    std::function<void(gamelogic::BackgamonLogic&, int seat)> seat;
};

const std::vector<NamedBot>& namedBots();
//! Null for an unknown name.
const NamedBot* findBot(const std::string& name);

//! Throws when the bot cannot think, as without its networks: it would silently play by the rearmost checker.
void tryOut(const NamedBot& bot);
