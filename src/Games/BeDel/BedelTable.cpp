/*
 * Copies points and tricks from the rules model to the seats, and ranks the seats when the game is
 * over. ShowVictory reads the seats and not the model, so UpdateScore has to come first.
 */
#include "Games/BeDel/BedelTable.h"

#include "Games/BeDel/BeDelManager.h"
#include "Games/BeDel/BedelPlayer.h"

#include <algorithm>

void BedelTable::UpdateScore() {
    const BeDelManager& head = *BeDelManager::_head;
    for (const gamelogic::LogicBedelPlayer& player : head.server->Players) {
        BedelPlayer& seat = head.Player(player.index);
        seat.set(seat.Score, player.Score);
        seat.set(seat.Dastvalue, player.Dast);
    }
}

void BedelTable::ShowVictory() {
    BeDelManager& head = *BeDelManager::_head;
    std::vector<int> order{0, 1, 2, 3};
    // Fewest points win. Scores of 40, 103, 40 and 77 give the order 0, 2, 3, 1, as equal seats
    // keep their order. The user wins a tie for first place too, because points are compared and
    // not seats.
    std::ranges::stable_sort(order, {}, [&](int seat) { return head.Player(seat).Score; });
    m_isWon = head.Player(0).Score == head.Player(order.front()).Score;
    for (const int seat : order)
        m_ranking.append(QVariantMap{{"user", QVariant::fromValue(head.userOn(seat))},
                                     {"score", head.Player(seat).Score},
                                     {"own", seat == 0}});
    emit changed();
    head.PlaySound(TableSounds::clip(m_isWon ? QStringLiteral("games/Won") : QStringLiteral("games/Lost")),
                   0);
}
