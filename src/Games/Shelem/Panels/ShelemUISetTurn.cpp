#include "Games/Shelem/Panels/ShelemUISetTurn.h"

#include "Games/Shelem/ShelemNetwork.h"
#include "Games/Shelem/ShelemUIManager.h"

static ShelemUIManager& head() { return *ShelemUIManager::Instance; }

void ShelemUISetTurn::StartRotation(int FirstTurn) {
    object()->setActive(true);
    Spin(FirstTurn);
}

void ShelemUISetTurn::onStopped() { startRoutine(EndPanel()); }

host::Routine ShelemUISetTurn::EndPanel() {
    co_await host::seconds(1);
    head().PlaySound(head().startTurnSound);
    head().BraodCastStartCards(head().network->playersCards);
    object()->setActive(false);
}
