/*
 * Switches off the table's highlights and opens the ranking, in the network's order online and the
 * rules model's offline.
 */
#include "Games/Uno/Panels/uno_victory.h"

#include "GameLogic/Uno/UnoLogic.h"
#include "Games/Uno/Cards/uno_table.h"
#include "Games/Uno/uno_manager.h"
#include "Games/Uno/uno_network.h"
#include "Games/Uno/uno_player.h"

void uno_victory::ShowVictoryPanel() {
    uno_manager& head = *uno_manager::head;
    head.table->TakeCardAmimationActivity(false);
    for (uno_player* player : head.players)
        player->set(player->Glow, false);
    QList<int> ranking =
        head.isOnline() ? head.network->PlayersSortingByWin : head.server->PlayersWinSortting();
    // Of four seats, a ranking of 2, 0 becomes 2, 0, 1, 3.
    for (int seat = 0; seat < head.seatCount(); ++seat) // whom the server has left out
        if (!ranking.contains(seat)) ranking.append(seat);
    Open(ranking);
}
