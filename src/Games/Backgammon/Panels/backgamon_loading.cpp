#include "Games/Backgammon/Panels/backgamon_loading.h"

#include "Games/Backgammon/Panels/backgamon_StartTurn.h"
#include "Games/Backgammon/backgamon_manager.h"
#include "Games/Backgammon/backgamon_network.h"

void backgamon_loading::onLoaded() {
    backgamon_manager* head = backgamon_manager::head;
    if (head->Veiwer) {
        head->ShowGame();
        return;
    }
    if (head->IsOnline()) showChat();
    // The server's news may have come first
    if (head->Panel_game) {
        if (head->IsOnline()) head->network->askForState();
        return;
    }
    head->panel_turn->object()->setActive(true);
    head->panel_turn->MoveWheel();
}
