/*
 * Announces the starting seat, copies it to the manager and the network, and hands over to the
 * manager's begin: at once online, two seconds later offline.
 */
#include "Games/Uno/Panels/uno_startturn.h"

#include "Games/Kit/Table.h"
#include "Games/Uno/uno_manager.h"
#include "Games/Uno/uno_network.h"

void uno_startturn::onShown() {
    TurnArrow::onShown();
    uno_manager& head = *uno_manager::head;
    // Online, SetTurn and the request checks read the network's copy, so both are set.
    head.Turn = head.network->Turn = Turn;
}

void uno_startturn::SetPlayerProfiles() {
    if (!table->isOnline()) emit table->seated();
}

void uno_startturn::onStopped() {
    Table::logEvent(":SelectPlayer:End");
    table->PlaySound(turnTable().player_Starter);
    if (table->isOnline())
        turnTable().begin(Turn);
    else
        startRoutine(StartGamePanel());
}

host::Routine uno_startturn::StartGamePanel() {
    co_await host::seconds(2);
    turnTable().begin(Turn);
    Close();
}
