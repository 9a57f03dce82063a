#include "Games/Kit/TurnTable.h"

#include "Games/Kit/Table.h"

void TurnTable::onFixedStep() {
    if (m_clock.tick()) emit changed();
}

std::vector<std::shared_ptr<Present>> TurnTable::playersOf(const Room& room) const {
    return isOnline() ? Table::ready(room) : GameTable::playersOf(room);
}
