#include "Games/Spades/SpadesStarterPlayer.h"

#include "Games/Spades/SpadesManager.h"

void SpadesStarterPlayer::onStarted() { Spin(SpadesManager::_head->random.range(0, table->seatCount())); }

void SpadesStarterPlayer::begin(int seat) {
    object()->setActive(false);
    SpadesManager::_head->StartGame(seat);
}
