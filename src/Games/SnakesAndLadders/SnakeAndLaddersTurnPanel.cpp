/*
 * Spins the arrow to the seat that rolls first, then opens the game. The seat comes from the
 * manager online and from its `server` object offline. Once the arrow has stopped, CheckEndRotate
 * plays a sound and waits three seconds before it either reports readiness to the server or gives
 * the first turn locally.
 */
#include "Games/SnakesAndLadders/SnakeAndLaddersTurnPanel.h"

#include "Core/Records/Utility.h"
#include "Games/Kit/Table.h"
#include "Games/SnakesAndLadders/SnakeAndLaddersManager.h"
#include "Games/SnakesAndLadders/SnakeAndLaddersNetwork.h"

SnakeAndLaddersTurnPanel::SnakeAndLaddersTurnPanel(QObject* parent) : StartArrow(parent) {
    directions = {1, 180, 300, 120, 230, 60};
}

void SnakeAndLaddersTurnPanel::onShown() {
    StartArrow::onShown();
    SnakeAndLaddersManager& head = *SnakeAndLaddersManager::Head;
    Turn = head.isOnline() ? head.starterSeat() : head.server->GetFirstTurn();
    Spin(Turn, Utility::RandomNumber(3, 5));
}

// The pause needs a coroutine, so this only starts one.
void SnakeAndLaddersTurnPanel::onStopped() { startRoutine(CheckEndRotate()); }

host::Routine SnakeAndLaddersTurnPanel::CheckEndRotate() {
    SnakeAndLaddersManager& head = *SnakeAndLaddersManager::Head;
    head.PlaySound(head.player_Starter);
    co_await host::seconds(3);
    Table::logEvent(":SelectPlayer:End");
    Table::logEvent(head.isOnline() ? ":Game:Online:Start" : ":Game:Offline:Start");
    if (head.isOnline())
        head.network->SendReadyToServer();
    else
        head.ChangeTurn(Turn);
    object()->setActive(false);
}
