#pragma once

#include "Core/Records/Api/Account.h"
#include "Core/Records/Api/Market.h"

#include <QStringView>

//! What can be played, and for what stakes. Fixed content, the same for everyone.
namespace platform::catalogue {

//! One game; its online entry has the odd id, its offline entry the next one. Levels and scores are kept
//! under the online id.
struct GameFacts {
    int onlineId;
    const char* name; //!< also that of the app's scene
    const char* art;
    QList<int> players;
    QList<int> rounds;
    int usualPlayers;
    int usualRounds;
    bool isOnline;         //!< otherwise there is only the offline entry
    bool isOffline = true; //!< otherwise that entry is announced only
};

//! In the order of the menu.
const QList<GameFacts>& games();

const GameConfigResponse& gameConfig();
const ChestConfig& chests();

} // namespace platform::catalogue
