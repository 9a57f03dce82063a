/*
 * Reduces both ways of naming a lottery's games to one list of distinct numbers, which the other
 * helpers then query.
 */
#include "Core/Records/Lottery.h"

namespace LotteryGameIds {

QList<int> Resolve(const QList<QString>& gameIds, std::optional<int> legacyGameId) {
    QList<int> result;
    for (const QString& text : gameIds) {
        bool isNumber = false;
        const int id = text.toInt(&isNumber);
        // Compares numbers, not texts, so "7" and "07" give a single 7 at its first position.
        if (isNumber && !result.contains(id)) result.append(id);
    }
    if (result.isEmpty() && legacyGameId) result.append(*legacyGameId);
    return result;
}

bool IsMulti(const QList<int>& ids) { return ids.size() > 1; }

bool Includes(const QList<int>& ids, int gameId) { return ids.contains(gameId); }

std::optional<int> SingleOrNull(const QList<int>& ids) {
    return ids.size() == 1 ? std::optional(ids.first()) : std::nullopt;
}

} // namespace LotteryGameIds
