/*
 * Copies the scores from the rules model into the panel after a round, and shows the result when
 * the game ends. UpdateScore also logs each seat's bid and tricks, so it has to run before the
 * seats are restarted.
 */
#include "Games/Spades/SpadesTable.h"

#include "Games/Spades/SpadesManager.h"
#include "Games/Spades/SpadesPlayers.h"
#include "Logging/VelkLog.h"

void SpadesTable::UpdateScore() {
    const SpadesManager& head = *SpadesManager::_head;
    const gamelogic::SpadesLogic& server = *head.server;
    for (const int seat : {0, 2, 1, 3}) // side by side
        VelkLog::Log(QStringLiteral("Player[%1] = %2 but Get:%3Score = %4")
                         .arg(seat)
                         .arg(head.Player(seat).bid())
                         .arg(head.Player(seat).tricks())
                         .arg(server.PlayerList[size_t(seat)].RoundScore));
    team_1_score = server.team_1_score;
    team_2_score = server.team_2_score;
    emit changed();
}

void SpadesTable::ShowVictory() {
    SpadesManager& head = *SpadesManager::_head;
    m_winner = head.server->WinnerTeam();
    m_isOver = true;
    emit changed();
    // Only a win of the other side sounds lost; a level end, -1, gets the winning clip.
    head.PlaySound(
        TableSounds::clip(m_winner == 1 ? QStringLiteral("games/Lost") : QStringLiteral("games/Won")), 0);
}
