#include "Games/Kit/TurnTable.h"

#include "Games/Kit/GameNetwork.h"
#include "Games/Kit/StartArrow.h"
#include "Games/Kit/Table.h"

bool TurnTable::setUp(int most) {
    if (!take(m_network, m_arrow)) {
        giveUp();
        return false;
    }
    if (!takeSeats(2, most)) return false;
    if (!isOnline()) m_network->setEnabled(false);
    musicAudioClip = TableSounds::clip(QStringLiteral("music/Gameplay"));
    PlayMusic(musicAudioClip);
    return true;
}

void TurnTable::watch() { m_network->askForState(); }

void TurnTable::showStarter() {
    if (!hasBegun()) m_arrow->object()->setActive(true);
}

void TurnTable::startClock() {
    m_clock.start(m_network->StartTime, m_network->TimeToPlay, m_network->ExtraTime);
    emit changed();
}

void TurnTable::stopClock() {
    m_clock.stop();
    emit changed();
}

void TurnTable::onFixedStep() {
    if (m_clock.tick()) emit changed();
}

std::vector<std::shared_ptr<Present>> TurnTable::playersOf(const Room& room) const {
    return isOnline() ? Table::ready(room) : GameTable::playersOf(room);
}
