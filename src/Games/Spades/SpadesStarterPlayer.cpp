#include "Games/Spades/SpadesStarterPlayer.h"

#include "Games/Spades/SpadesManager.h"

void SpadesStarterPlayer::onStarted() { Spin(SpadesManager::_head->random.range(0, table->seatCount()), 2); }

void SpadesStarterPlayer::onStopped() {
    SpadesManager::_head->PlaySound(TableSounds::clip(QStringLiteral("games/Starter")));
    startRoutine([this]() -> host::Routine {
        co_await host::seconds(2);
        object()->setActive(false);
        SpadesManager::_head->StartGame(property("starter").toInt());
    });
}
