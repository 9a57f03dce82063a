#include "Games/Mafia/Panels/MafiaUIVictoryPanel.h"

#include "Games/Mafia/MafiaUIGameManager.h"
#include "Games/Mafia/Seats/MafiaUIPlayer.h"

void MafiaUIVictoryPanel::StartVictory(quint8 winnerTeam) {
    using GameTeams = MafiaRolesData::GameTeams;
    if (winnerTeam > quint8(GameTeams::Bad)) return;
    MafiaUIGameManager& table = *MafiaUIGameManager::head;
    citizenBoard.clear();
    mafiaBoard.clear();
    for (MafiaUIPlayer* player : table.players)
        (player->isInTeam(GameTeams::Bad) ? mafiaBoard : citizenBoard).append(QVariant::fromValue(player));
    m_mafiaWon = winnerTeam == quint8(GameTeams::Bad);
    emit changed();
    object()->setActive(true);
    const bool hasWon = !table.ownerPlayer || table.ownerPlayer->isInTeam(GameTeams(winnerTeam));
    table.PlaySound(TableSounds::clip(hasWon ? QStringLiteral("games/Won") : QStringLiteral("games/Lost")),
                    0);
}

void MafiaUIVictoryPanel::Exit() { MafiaUIGameManager::head->LeaveRoom(); }
