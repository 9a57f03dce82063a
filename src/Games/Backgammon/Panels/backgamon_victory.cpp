/*
 * Closes a game and shows its result. After a delay the final scores go to the players, from the
 * network online and from the local server offline. Then the panel is filled and grows into view,
 * and Exit leaves the table.
 */
#include "Games/Backgammon/Panels/backgamon_victory.h"

#include "GameLogic/Backgammon/BackgamonLogic_Board.h"
#include "Games/Backgammon/backgamon_manager.h"
#include "Games/Backgammon/backgamon_network.h"
#include "Games/Backgammon/backgamon_player.h"
#include "Games/Kit/Table.h"
#include "Host/Motion/Tween.h"

host::Routine backgamon_victory::fillVictoryPanelData(backgamon_player* Winner, backgamon_player* losser,
                                                      double WaitTime) {
    co_await host::seconds(WaitTime);
    backgamon_manager* head = backgamon_manager::head;
    if (head->isOnline()) {
        Table::logEvent(":Game:Online:End");
        head->players[0]->AddScore(head->network->Player_0_Score);
        head->players[1]->AddScore(head->network->Player_1_Score);
    } else {
        Table::logEvent(":Game:Offline:End");
        for (backgamon_player* player : head->players)
            player->AddScore(head->server->players[player->index]->Score);
    }
    // A second call while the panel is up still passes on the scores, but doesn't fill or animate
    // the panel again.
    if (object()->activeSelf()) co_return;

    // PlayBot checks this flag, so with it cleared no bot is started from there after the end.
    for (backgamon_player* player : head->players)
        player->IsBot = false;
    Table::logEvent(":Result:Start");
    m_winner = Winner;
    m_isOwnGame = !head->Veiwer;
    m_isLost = head->MyPresent == losser->present;
    m_face = (m_isLost ? losser : Winner)->user();
    emit changed();
    // Scaled to nothing before it is activated, or the panel would appear at full size before the
    // tween starts.
    object()->setScale(0);
    object()->setActive(true);
    host::tween::scale(object(), 1, 0.3).ease(host::Ease::OutBack);
    head->PlaySound(m_isLost ? head->Loos_sound : head->Win_sound);
    Winner->ShowPlusScoreInBoard(1);
}

void backgamon_victory::Exit() {
    Table::logEvent(":Result:End");
    backgamon_manager* head = backgamon_manager::head;
    head->PlaySound(head->BackHome_sound);
    Table::leave(this);
}
