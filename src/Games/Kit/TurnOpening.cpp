#include "Games/Kit/TurnOpening.h"

#include "Core/Records/Utility.h"
#include "Games/Kit/Table.h"
#include "Games/Kit/TurnTable.h"

void TurnLoading::onLoaded() {
    TurnTable& table = *object()->componentInParents<TurnTable>(true);
    if (table.isViewer()) return table.watch();
    if (table.isOnline()) showChat();
    table.showStarter();
}

TurnTable& TurnArrow::turnTable() const { return static_cast<TurnTable&>(*table); }

void TurnArrow::onShown() {
    StartArrow::onShown();
    Turn = table->isOnline() ? table->starterSeat() : turnTable().firstSeat();
    Spin(Turn, Utility::RandomNumber(fewestTurns, mostTurns + 1), Utility::RandomNumber(-aside, aside + 1));
}

host::Routine TurnArrow::start() {
    table->PlaySound(turnTable().player_Starter);
    co_await host::seconds(restTime);
    Table::logEvent(":SelectPlayer:End");
    Table::logEvent(table->isOnline() ? ":Game:Online:Start" : ":Game:Offline:Start");
    turnTable().begin(Turn);
    if (!table->isOnline() || !staysUntilNews) Close();
}
