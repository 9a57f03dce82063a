#include "Games/Mensch/MenschLoading.h"

#include "Games/Mensch/MenschManager.h"
#include "Games/Mensch/MenschTurnPanel.h"

MenschLoading::MenschLoading(QObject* parent) : GameLoading(parent) {
    maximum = 1;
    stepSize = 0.2;
    stepTime = 0.3;
}

void MenschLoading::onLoaded() {
    const MenschManager& head = *MenschManager::head;
    if (head.isViewer()) return;
    if (head.isOnline()) showChat();
    // The server's news may have come first
    if (head.Turn == -1) head.TurnPanel->object()->setActive(true);
}
