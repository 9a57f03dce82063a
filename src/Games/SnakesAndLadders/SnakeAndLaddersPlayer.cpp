/*
 * Moves a piece along a ladder or snake in a set time, and plays a sound for each step.
 */
#include "Games/SnakesAndLadders/SnakeAndLaddersPlayer.h"

#include "Games/SnakesAndLadders/SnakeAndLaddersManager.h"

host::Routine SnakeAndLaddersPlayer::Jump(int cell, double seconds) {
    PlaceAt(cell, int(seconds * 1000));
    co_await host::seconds(seconds);
}

void SnakeAndLaddersPlayer::onStep() {
    static int steps = 0;
    // One counter serves all pieces, so the latest arrival has the highest number.
    arrival = ++steps;
    SnakeAndLaddersManager& head = *SnakeAndLaddersManager::Head;
    head.PlaySound(head.player_Move);
}
