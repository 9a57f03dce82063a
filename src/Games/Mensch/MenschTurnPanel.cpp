/*
 * Spins the arrow to the seat that begins and starts play after it stops. Online the seat comes
 * from starterSeat and the panel ends by reporting ready; offline it comes from the logic and the
 * panel ends by starting that seat's turn.
 */
#include "Games/Mensch/MenschTurnPanel.h"

#include "Core/Records/Utility.h"
#include "Games/Kit/Table.h"
#include "Games/Mensch/MenschManager.h"
#include "Games/Mensch/MenschNetwork.h"

MenschTurnPanel::MenschTurnPanel(QObject* parent) : StartArrow(parent) { directions = {1, 180, 270, 90}; }

void MenschTurnPanel::onShown() {
    StartArrow::onShown();
    MenschManager& head = *MenschManager::head;
    Turn = head.isOnline() ? head.starterSeat() : head.logic->GetTurn();
    Spin(Turn, Utility::RandomNumber(2, 5));
}

void MenschTurnPanel::onStopped() { startRoutine(StartGame()); }

host::Routine MenschTurnPanel::StartGame() {
    MenschManager& head = *MenschManager::head;
    head.PlaySound(head.StartTurn);
    co_await host::seconds(2);
    Table::logEvent(":SelectPlayer:End");
    Table::logEvent(head.isOnline() ? ":Game:Online:Start" : ":Game:Offline:Start");
    // The head runs SetTurn, not this panel, which is switched off next.
    if (head.isOnline())
        head.network->SendReady();
    else
        head.startRoutine(head.SetTurn(Turn));
    object()->setActive(false);
}
