#include "Games/Backgammon/Panels/backgamon_loading.h"

#include "Games/Backgammon/backgamon_manager.h"
#include "Games/Backgammon/backgamon_network.h"

void backgamon_loading::onLoaded() {
    TurnLoading::onLoaded();
    const backgamon_manager* head = backgamon_manager::head;
    // The server's news came first, and don't tell everything
    if (head->isOnline() && !head->Veiwer && head->Panel_game) head->network->askForState();
}
