#pragma once

#include "Core/Records/Api/Account.h"
#include "Core/Records/Api/Market.h"
#include "Core/Records/GameFacts.h"

//! What can be played, and for what stakes. Fixed content, the same for everyone.
namespace platform::catalogue {

//! Every game that tells its facts, in the order of the menu. Levels and scores are kept under the online id.
inline const QList<GameFacts>& games() { return GameFacts::all(); }

const GameConfigResponse& gameConfig();
const ChestConfig& chests();

} // namespace platform::catalogue
