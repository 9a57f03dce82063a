/*
 * Keeps one list of games, sorted by place and then id: each Registered object adds its facts, and
 * all() and find() read them.
 */
#include "Core/Records/GameFacts.h"

#include <algorithm>
#include <tuple>

static QList<GameFacts>& games() {
    static QList<GameFacts> list; // made on first use: games register before main()
    return list;
}

GameFacts::Registered::Registered(const GameFacts& facts) {
    const auto order = [](const GameFacts& a, const GameFacts& b) {
        return std::tie(a.place, a.onlineId) < std::tie(b.place, b.onlineId);
    };
    games().insert(std::upper_bound(games().begin(), games().end(), facts, order), facts);
}

const QList<GameFacts>& GameFacts::all() { return games(); }

// The pointer leads into the list, so it holds only until another game registers.
const GameFacts* GameFacts::find(int gameId) {
    for (const GameFacts& game : all())
        if (gameId == game.onlineId || gameId == game.onlineId + 1) return &game;
    return nullptr;
}
