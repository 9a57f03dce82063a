/*
 * Collects per-seat lists for a host and fills an outgoing MafiaAction from the running game.
 */
#include "MafiaLogicInterface.h"

namespace gamelogic {

QList<quint8> MafiaLogicInterface::GetPlayersRole() const {
    QList<quint8> roles;
    for (const auto& player : _logic.Players())
        roles.append(quint8(player->Role));
    return roles;
}

QList<quint8> MafiaLogicInterface::GetPlayersTeam() const {
    QList<quint8> teams;
    for (const auto& player : _logic.Players())
        teams.append(quint8(player->Team));
    return teams;
}

quint8 MafiaLogicInterface::PlayerVotersCount(quint8 playerIndex) const {
    const Mafia_Player* player = _logic.Seat(playerIndex);
    return player ? quint8(player->VotersToPlayer.size()) : 0;
}

// Copies the state as it is now; ids, turn and the other members keep their defaults for the
// caller to fill. Build it after the change it is to report.
MafiaAction::MafiaAction(const MafiaLogicInterface& logic)
    : NextTurn(logic.GetNextTurn()), GameState(logic.GetGameState()), DayCount(logic.GetDayNubmer()),
      PlayersSnapshot(logic.GetPlayersSnapshot()), IsArmoredLostHisSheild(logic.GetArmoredShield()) {}

} // namespace gamelogic
