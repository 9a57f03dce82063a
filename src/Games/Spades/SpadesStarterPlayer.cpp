/*
 * Picks a random seat for the arrow and starts the game when the arrow is done.
 */
#include "Games/Spades/SpadesStarterPlayer.h"

#include "Games/Spades/SpadesManager.h"
#include "Games/Spades/SpadesPlayers.h"

void SpadesStarterPlayer::onStarted() {
    Player_Index = SpadesManager::_head->random.range(0, table->seatCount());
    Spin(Player_Index);
}

void SpadesStarterPlayer::begin(int) {
    object()->setActive(false);
    // The starter is settled only here, so Setking and indexPlus still count while the arrow
    // turns.
    SpadesManager::_head->StartGame(King ? King->index : Player_Index);
}

void SpadesStarterPlayer::Setking(SpadesPlayers& player) {
    SpadesManager& head = *SpadesManager::_head;
    King = &player;
    for (TrickSeat* seat : head.seats)
        seat->set(seat->Crown, seat == King);
    // Even seats belong to team1, so seat 2 gives team1 and seat 3 team2.
    head.HokmeKing = player.index % 2 == 0 ? SpadesManager::king::team1 : SpadesManager::king::team2;
}
