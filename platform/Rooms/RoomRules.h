#pragma once

#include "Core/Records/Chest.h"
#include "Core/Records/Room.h"

namespace platform::roomrules {

//! Whether a game can be played online, by the id of its online entry.
bool isPlayable(int game);
//! The settings with which a game is played when nobody chooses others.
::Room usual(int game);
//! What somebody may choose of their own room; the rest, and what the game doesn't offer, is as usual.
//! Refuses games that can't be played, and stakes that the game doesn't have.
::Room chosen(const ::Room& wanted);
//! The stake with this id; null for a game without one.
const Chest* chest(int id);
//! Milliseconds that a player has for a turn.
int turnLength(const ::Room& room);

} // namespace platform::roomrules
