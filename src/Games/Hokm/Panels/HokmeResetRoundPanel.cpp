/*
 * Tells the screen how many rounds a team has gained since its score was last shown here.
 */
#include "Games/Hokm/Panels/HokmeResetRoundPanel.h"

#include "Games/Hokm/HokmeManager.h"
#include "Games/Hokm/HokmeTable.h"

void HokmeResetRoundPanel::GetScores() {
    const HokmeManager& head = *HokmeManager::_head;
    const bool isOwn = head.PlayerTurnIndex % 2 == 0; // offline the user is chair 0
    int& shown = isOwn ? team_1_Score : team_2_Score;
    const int now = isOwn ? head.table->team_1_round : head.table->team_2_round;
    // The exchange stores the new score and yields the old: from 2 to 3, one point is sent.
    emit won(isOwn, now - std::exchange(shown, now));
}
