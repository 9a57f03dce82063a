/*
 * Derives a backgammon player's distance to the finish and state from where the checkers lie, and
 * runs the clock for the player's move, telling QML when it changes.
 */
#include "Games/Back_Gammon/backgamon_player.h"

#include "Games/Back_Gammon/Board/backgamon_line.h"
#include "Games/Back_Gammon/Board/backgamon_nut.h"
#include "Games/Back_Gammon/backgamon_manager.h"
#include "Games/Back_Gammon/backgamon_network.h"

void backgamon_player::SetSpaceValue() {
    int sum = 0;
    for (const backgamon_nut* nut : nuts)
        sum += nut->ScpaceToWin;
    set(SpaceToWin, sum);
}

// Borne-off checkers count together with the player's own on the home lines, where the opponent's
// may stand too. The test for a win comes last and overrides the other two states.
void backgamon_player::SetPlayerState() {
    state = DeadLine->nuts.empty() ? Backgamon::InBoard : Backgamon::Dead;
    size_t home = Vectory_line->nuts.size();
    for (const backgamon_line* line : WinLine)
        for (const backgamon_nut* nut : line->nuts)
            if (nut->Mode == index) ++home;
    if (home == nuts.size()) state = Backgamon::Win;
}

void backgamon_player::StartTimer(int milliseconds, DateTime start_time) {
    m_clock.start(start_time, milliseconds, backgamon_manager::head->network->ExtraTime);
    emit changed();
}

void backgamon_player::StopTimer() {
    m_clock.stop();
    emit changed();
}

void backgamon_player::TimeToMove() {
    if (m_clock.tick()) emit changed();
}
