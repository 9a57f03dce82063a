#include "Games/TicTacToe/Panels/TikTokToeLoading.h"

#include "Games/TicTacToe/Panels/TikTokToeStartTurn.h"
#include "Games/TicTacToe/TikTokToeManager.h"
#include "Games/TicTacToe/TikTokToeNetwork.h"

TikTokToeLoading::TikTokToeLoading(QObject* parent) : GameLoading(parent) {
    maximum = 100;
    stepSize = 10;
    stepTime = 0.25;
}

void TikTokToeLoading::onLoaded() {
    TikTokToeManager& head = *TikTokToeManager::head;
    if (head.isOnline() && !head.isViewer()) showChat();
    if (head.isViewer())
        head.network->GetAllGameData();
    else if (head.Turn == -1) // the server's news may have come first
        head.TurnPanel->object()->setActive(true);
}
