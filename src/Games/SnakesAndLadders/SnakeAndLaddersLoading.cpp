/*
 * Once loading is over, brings up the chat for those who play online, and the turn panel while
 * Turn is -1, that is, while no seat has the turn.
 */
#include "Games/SnakesAndLadders/SnakeAndLaddersLoading.h"

#include "Games/SnakesAndLadders/SnakeAndLaddersManager.h"
#include "Games/SnakesAndLadders/SnakeAndLaddersTurnPanel.h"

SnakeAndLaddersLoading::SnakeAndLaddersLoading(QObject* parent) : GameLoading(parent) {
    maximum = 100;
    stepSize = 15;
    stepTime = 0.2;
}

void SnakeAndLaddersLoading::onLoaded() {
    const SnakeAndLaddersManager& head = *SnakeAndLaddersManager::Head;
    if (head.isOnline() && !head.isViewer()) showChat();
    // Those who come late have seen the board by now
    if (head.Turn == -1) head.turn_panel->object()->setActive(true);
}
