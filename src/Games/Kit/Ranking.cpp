#include "Games/Kit/Ranking.h"

#include "Core/Records/GameResult.h"
#include "Games/Kit/Table.h"
#include "Host/Motion/Tween.h"

#include <algorithm>

bool Ranking::Open(const QList<int>& ranking) {
    if (object()->activeSelf() || ranking.isEmpty()) return false;
    seats = ranking;
    m_isLost = !table->isViewer() && ranking.first() != table->ownChair();
    Table::logEvent(table->isOnline() ? ":Game:Online:End" : ":Game:Offline:End");
    emit changed();
    object()->setScale(0);
    object()->setActive(true);
    host::tween::scale(object(), 1, 0.3).ease(host::Ease::OutBack);
    table->PlaySound(TableSounds::clip(m_isLost ? "games/Lost" : "games/Won"));
    return true;
}

void Ranking::Leave() {
    if (!table->isOnline()) Table::logEvent(":Game:Offline:Quit");
    table->LeaveRoom();
}

QList<int> Ranking::order(QList<GameResult> results, const GameTable& table) {
    // An absent priority is less than any
    std::ranges::stable_sort(results, {}, &GameResult::StandingPriority);
    QList<int> seats;
    const auto add = [&](int seat) {
        if (table.isSeat(seat) && !seats.contains(seat)) seats.append(seat);
    };
    for (const GameResult& result : std::as_const(results))
        add(table.seatOfChair(result.ChairNumber.value_or(255)));
    for (int seat = 0; seat < table.seatCount(); ++seat)
        add(seat);
    return seats;
}
