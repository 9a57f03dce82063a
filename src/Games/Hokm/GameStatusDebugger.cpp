/*
 * Walks the seats through the manager's static head and gathers a single log text, which is
 * written even when no hand has a hidden card.
 */
#include "Games/Hokm/GameStatusDebugger.h"

#include "Games/Hokm/HokmeManager.h"
#include "Games/Hokm/HokmePlayer.h"
#include "Logging/VelkLog.h"

#include <algorithm>

void GameStatusDebugger::FixGameStatus() const {
    QString text = QStringLiteral("GameStatusDebuggerLog : \n");
    for (const HokmePlayer* player : HokmeManager::_head->PlayerList) {
        const auto isShown = [](const PassoreCard* card) { return card->object()->activeSelf(); };
        // One hidden card is enough for a line; an empty hand passes.
        if (!std::ranges::all_of(player->Cards(), isShown))
            text += QStringLiteral("\n [ Player (%1).Cards Was Fixed ] ").arg(player->index);
    }
    VelkLog::Log(text);
}
