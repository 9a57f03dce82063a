#include "Games/Kit/TurnOpening.h"

#include "Games/Kit/Table.h"
#include "Games/Kit/TurnTable.h"

void TurnLoading::onLoaded() {
    TurnTable& table = *object()->componentInParents<TurnTable>(true);
    if (table.isViewer())
        table.watch();
    else
        table.showStarter();
}

TurnTable& TurnArrow::turnTable() const { return static_cast<TurnTable&>(*table); }

void TurnArrow::onShown() {
    StartArrow::onShown();
    Turn = table->isOnline() ? table->starterSeat() : turnTable().firstSeat();
    Spin(Turn);
}

void TurnArrow::begin(int seat) {
    Table::logEvent(":SelectPlayer:End");
    Table::logEvent(table->isOnline() ? ":Game:Online:Start" : ":Game:Offline:Start");
    turnTable().begin(seat);
    if (!table->isOnline() || !staysUntilNews) Close();
}
