/*
 * Plays a whole backgammon match against bots, from the menu to the result and back, with the
 * clock thirty times as fast during play.
 */
#include "Games/Backgammon/Taps.h"
#include "Lobby/Shared/LobbyFixture.h"

using OfflineGameTest = LobbyTest;

TEST_F(OfflineGameTest, FromTheMenuThroughAWholeMatchAndBack) {
    ASSERT_NO_FATAL_FAILURE(playAgainstBots("game0"));
    ASSERT_TRUE(backgamon_manager::head);
    host::FrameClock& clock = host::FrameLoop::instance()->clock();
    clock.setTimeScale(30); // a match in a minute
    ASSERT_TRUE(playBackgammonToTheEnd(user(), 0.05));
    clock.setTimeScale(1);
    user().wait(0.5);
    shot("e2e-result");
    leaveTable();
}
