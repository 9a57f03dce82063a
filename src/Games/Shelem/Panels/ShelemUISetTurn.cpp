/*
 * Spins the arrow to the first bidder, waits a second after it stops, then starts the deal and
 * hides.
 */
#include "Games/Shelem/Panels/ShelemUISetTurn.h"

#include "Core/Records/Utility.h"
#include "Games/Shelem/ShelemNetwork.h"
#include "Games/Shelem/ShelemUIManager.h"

void ShelemUISetTurn::StartRotation(int FirstTurn) {
    object()->setActive(true);
    Spin(FirstTurn);
}

void ShelemUISetTurn::Test() { Spin(Utility::RandomNumber(0, 4)); }

void ShelemUISetTurn::onStopped() { startRoutine(EndPanel()); }

host::Routine ShelemUISetTurn::EndPanel() {
    co_await host::seconds(1);
    shelem::manager().PlaySound(shelem::manager().startTurnSound);
    // HandelData stores these cards before it tells the table of the first bidder.
    shelem::manager().BraodCastStartCards(shelem::manager().network->playersCards);
    object()->setActive(false);
}
