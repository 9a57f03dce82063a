#include "Games/TicTacToe/Panels/TikTokToeLoading.h"

#include "Games/Kit/Table.h"
#include "Games/TicTacToe/TikTokToeManager.h"

void TikTokToeLoading::onLoaded() {
    TurnLoading::onLoaded();
    // The arrow reports it for players; those who watch are counted, too
    if (TikTokToeManager::head->isViewer()) Table::logEvent(":SelectPlayer:Start");
}
