#pragma once

#include <QString>

//! Opens a game against bots without the way through the lobby, in a made-up room.
namespace PracticeTable {

//! A game by its catalogue name. `points` end it.
void open(const QString& gameName, int points = 3);

} // namespace PracticeTable
