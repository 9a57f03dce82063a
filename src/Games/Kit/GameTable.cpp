#include "Games/Kit/GameTable.h"

#include "Core/Records/Game.h"
#include "Games/Kit/Table.h"
#include "Logging/VelkLog.h"
#include "UI/Popups/PopupManager.h"

#include <algorithm>

bool GameTable::takeSeats(int fewest, int most) {
    m_room = Table::room();
    const auto user = Table::ownUser();
    m_own = user ? Table::presentOf(m_room.get(), user->Id) : nullptr;
    if (!m_own) {
        giveUp(QStringLiteral("the user is in no room"));
        return false;
    }
    m_isOnline = Table::isOnline(*m_room);
    m_players = playersOf(*m_room);
    if (int(m_players.size()) < fewest) {
        giveUp(QStringLiteral("%1 players are too few").arg(m_players.size()));
        return false;
    }
    if (int(m_players.size()) > most) m_players.resize(size_t(most));
    const auto own = std::find(m_players.begin(), m_players.end(), m_own);
    m_isViewer = own == m_players.end();
    m_ownSeat = m_isViewer ? 0 : int(own - m_players.begin());
    emit seated();
    emit changed();
    return true;
}

std::vector<std::shared_ptr<Present>> GameTable::playersOf(const Room& room) const {
    if (m_isOnline) return Table::seated(room);
    std::vector<std::shared_ptr<Present>> players{m_own};
    for (const auto& present : room.Presents)
        if (present && present != m_own) players.push_back(present);
    return players;
}

std::shared_ptr<User> GameTable::userOn(int seat) const {
    const auto present = presentOn(seat);
    return present ? present->user : nullptr;
}

int GameTable::seatOfChair(int chair) const {
    const auto found = std::ranges::find_if(
        m_players, [chair](const auto& present) { return present && present->ChairNumber == chair; });
    return found == m_players.end() ? -1 : int(found - m_players.begin());
}

int GameTable::starterSeat() const { return std::max(0, seatOfChair(m_room->StarterChairNum.value_or(0))); }

int GameTable::placeOf(int seat) const {
    return isSeat(seat) ? (seat - m_ownSeat + seatCount()) % seatCount() : -1;
}

int GameTable::seatAt(int place) const { return isSeat(place) ? (place + m_ownSeat) % seatCount() : -1; }

void GameTable::LeaveRoom() {
    if (m_isOnline) Table::exitRoom(m_room);
    Table::leave(this);
}

void GameTable::giveUp(const QString& why) {
    VelkLog::Error(QStringLiteral("[%1] The table cannot be set up: %2")
                       .arg(QLatin1String(metaObject()->className()), why));
    if (PopupManager* popups = PopupManager::Instance())
        popups->ShowErrorToast(QStringLiteral("این میز باز نشد"));
    setEnabled(false);
    // The component is off, and the scene is still being loaded
    Table::leaveSoon(this);
}

TableSounds& GameTable::sounds() {
    if (!m_sounds) m_sounds = object()->add<TableSounds>();
    return *m_sounds;
}

void GameTable::PlaySound(const host::AudioClipPtr& clip, double pitchVariation) {
    sounds().Play(clip, pitchVariation);
}

void GameTable::PlayMusic(const host::AudioClipPtr& clip) { sounds().PlayMusic(clip); }
