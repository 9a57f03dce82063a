#include "Games/Shelem/Taps.h"
#include "Lobby/Shared/LobbyFixture.h"

using ShelemGameTest = LobbyTest;

TEST_F(ShelemGameTest, FromTheMenuThroughAWholeGameAndBack) {
    ASSERT_NO_FATAL_FAILURE(playAgainstBots("game2"));
    ASSERT_TRUE(ShelemUIManager::Instance);
    // A game in a minute; the bots go by the real clock
    host::FrameClock& clock = host::FrameLoop::instance()->clock();
    clock.setTimeScale(30);
    ShelemUIManager::Instance->network->botThinkingTime = 0.01;
    ASSERT_TRUE(playShelemToTheEnd(user(), 0.02));
    clock.setTimeScale(1);
    user().wait(1);
    shot("e2e-shelem-result");
    leaveTable();
}
