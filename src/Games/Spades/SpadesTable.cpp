#include "Games/Spades/SpadesTable.h"

#include "Games/Spades/SpadesManager.h"

void SpadesTable::UpdateScore() {
    const gamelogic::SpadesLogic& server = *SpadesManager::_head->server;
    team_1_score = server.team_1_score;
    team_2_score = server.team_2_score;
    emit changed();
}

void SpadesTable::ShowVictory() {
    SpadesManager& head = *SpadesManager::_head;
    m_winner = head.server->WinnerTeam();
    m_isOver = true;
    emit changed();
    head.PlaySound(
        TableSounds::clip(m_winner == 1 ? QStringLiteral("games/Lost") : QStringLiteral("games/Won")), 0);
}
