#pragma once

#include "GameLogic/Backgammon/BackgamonLogic.h"

#include <string>

//! The board as text: O is white, which moves from line 0 to 23, X is black.
std::string boardText(const gamelogic::BackgamonLogic& match);
