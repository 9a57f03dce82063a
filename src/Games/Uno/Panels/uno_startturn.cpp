#include "Games/Uno/Panels/uno_startturn.h"

#include "Core/Records/Utility.h"
#include "GameLogic/Uno/UnoLogic.h"
#include "Games/Kit/Table.h"
#include "Games/Uno/uno_manager.h"
#include "Games/Uno/uno_network.h"

void uno_startturn::onShown() {
    StartArrow::onShown();
    uno_manager& head = *uno_manager::head;
    turn = head.isOnline() ? head.starterSeat() : head.server->turn;
    head.Turn = head.network->Turn = turn;
    Spin(turn, Utility::RandomNumber(5, 7));
}

void uno_startturn::onStopped() {
    uno_manager& head = *uno_manager::head;
    Table::logEvent(":SelectPlayer:End");
    head.PlaySound(head.SoundStartTurn);
    if (head.isOnline())
        head.network->SendReadyToServer();
    else
        startRoutine(StartGamePanel());
}

host::Routine uno_startturn::StartGamePanel() {
    co_await host::seconds(2);
    uno_manager& head = *uno_manager::head;
    head.ShowGame();
    head.GiveCards(7);
    object()->setActive(false);
}
