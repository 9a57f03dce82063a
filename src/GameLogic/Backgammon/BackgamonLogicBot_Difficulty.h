#pragma once

namespace gamelogic {

//! How well a bot plays, as a percentage. Also named BackgamonLogicBot::Difficulty.
enum class BackgamonLogicBot_Difficulty : int { easy = 0, Normal = 50, Hard = 100 };

} // namespace gamelogic
