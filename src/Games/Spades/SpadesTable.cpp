#include "Games/Spades/SpadesTable.h"

#include "Games/Spades/SpadesManager.h"
#include "Games/Spades/SpadesPlayers.h"
#include "Logging/VelkLog.h"

void SpadesTable::UpdateScore() {
    const SpadesManager& head = *SpadesManager::_head;
    const gamelogic::SpadesLogic& server = *head.server;
    for (int seat = 0; seat < head.seatCount(); ++seat)
        VelkLog::Log(QStringLiteral("Player[%1] = %2 but Get:%3")
                         .arg(seat)
                         .arg(head.Player(seat).bid())
                         .arg(head.Player(seat).tricks()));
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
