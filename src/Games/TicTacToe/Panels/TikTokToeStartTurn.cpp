/*
 * Spins the arrow to the seat that makes the first mark, then opens the game. The starter comes
 * from the manager online and from OfflineLogic offline. After a second's pause SetTurn reports
 * readiness to the server or, offline, gives the turn and hides the arrow.
 */
#include "Games/TicTacToe/Panels/TikTokToeStartTurn.h"

#include "Core/Records/Utility.h"
#include "Games/Kit/Table.h"
#include "Games/TicTacToe/TikTokToeManager.h"
#include "Games/TicTacToe/TikTokToeNetwork.h"

void TikTokToeStartTurn::onShown() {
    StartArrow::onShown();
    TikTokToeManager& head = *TikTokToeManager::head;
    const int starter = head.isOnline() ? head.starterSeat() : head.OfflineLogic->GetStartTurn();
    Spin(starter, Utility::RandomNumber(5, 7), Utility::RandomNumber(-25, 26));
}

void TikTokToeStartTurn::onStopped() { startRoutine(SetTurn()); }

host::Routine TikTokToeStartTurn::SetTurn() {
    TikTokToeManager& head = *TikTokToeManager::head;
    head.PlaySound(head.player_Starter);
    co_await host::seconds(1);
    Table::logEvent(":SelectPlayer:End");
    if (head.isOnline()) {
        Table::logEvent(":Game:Online:Start");
        head.network->SendReadyToServer();
        // The arrow is still active here, so it takes a call of Close to hide it.
        co_return;
    }
    Table::logEvent(":Game:Offline:Start");
    head.ChangeTurn();
    object()->setActive(false);
}

void TikTokToeStartTurn::Close() { object()->setActive(false); }
