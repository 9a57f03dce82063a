#include "platform/Games/Games.h"

#include "platform/Server/FixedChance.h"

#include <algorithm>
#include <cmath>
#include <functional>

using namespace Qt::StringLiterals;

namespace platform {

Games::Games(Server& server, Accounts& accounts) : m_accounts(accounts) {
    server.store.keep(u"games"_s, m_state);
    for (qsizetype i = 0; i < m_state.levels.size(); ++i)
        m_places[keyOf(m_state.levels[i].UserId, m_state.levels[i].GameId)] = i;
    server.routes.get(u"/api/v2/game/config"_s, this, &Games::getConfig, Access::Anyone);
    server.routes.get(u"/api/v2/game/length/{id}"_s, this, &Games::getLengths, Access::Anyone);
    server.routes.get(u"/api/v2/chest/config"_s, this, &Games::getChests, Access::Anyone);
    server.routes.get(u"/api/v2/users/{id}/game-levels"_s, this, &Games::getLevels);

    const QString old = u"/api/Market/"_s;
    server.routes.post(old + u"GetChest"_s, this, &Games::getChestList);
    server.routes.post(old + u"GetChestDetails"_s, this, &Games::getChestDetails);
    server.routes.post(old + u"GetChestDetailsWeight"_s, this, &Games::getChestWeights);
    server.routes.post(old + u"GetChestGame"_s, this, &Games::getChestGames);
}

const UserGameLevel* Games::stored(int user, int onlineId) const {
    const auto place = m_places.constFind(keyOf(user, onlineId));
    return place == m_places.cend() ? nullptr : &m_state.levels[*place];
}

UserGameLevel Games::progress(int user, int onlineId) const {
    if (const UserGameLevel* known = stored(user, onlineId)) return *known;
    UserGameLevel level{.Id = qint64(user) * 100 + onlineId, .UserId = user, .GameId = onlineId};
    level.GameLevel = level.Played = level.Winner = level.GameScore = 0;
    if (user < Accounts::FirstPerson) {
        // A past for those who were here from the start
        level.Played = int(std::pow(fixedChance(quint64(level.Id)), 3) * 900);
        level.Winner = int(*level.Played * (0.3 + fixedChance(quint64(level.Id) << 32) * 0.35));
        level.GameLevel = *level.Played * 15;
        level.GameScore = *level.Winner * 12 + *level.Played;
    }
    return level;
}

void Games::addResult(int user, int onlineId, bool hasWon, int experience, int score, bool hasStayed) {
    m_beforeResult(user, onlineId);
    if (!stored(user, onlineId)) {
        m_state.levels.append(progress(user, onlineId));
        m_places[keyOf(user, onlineId)] = m_state.levels.size() - 1;
    }
    UserGameLevel* level = &m_state.levels[m_places[keyOf(user, onlineId)]];
    level->AddPlayerdGame();
    level->Winner = level->Winner.value_or(0) + int(hasWon);
    level->GameLevel = level->GameLevel.value_or(0) + experience;
    level->GameScore = std::max<qint64>(0, level->GameScore.value_or(0) + score);
    m_scores.remove(onlineId);
    Account& account = m_accounts.get(user);
    if (account.hasFinished()) return;
    account.hasPlayed = true;
    account.leavesEarly = !hasStayed;
    if (hasStayed) m_firstFinished(user);
}

QList<GameLength> Games::getLengths(const Call& call) const {
    for (const auto& game : catalogue::gameConfig().Games)
        if (game->Id == call.id()) return game->gameLengths;
    throw Refusal{404, 0, u"بازی پیدا نشد."_s};
}

qint64 Games::countAbove(qint64 score, int onlineId) const {
    QList<qint64>& scores = m_scores[onlineId];
    if (scores.size() != qsizetype(m_accounts.all().size())) {
        scores.clear();
        for (const Account& account : m_accounts.all())
            scores.append(progress(account.id, onlineId).GameScore.value_or(0));
        std::ranges::sort(scores, std::greater());
    }
    return std::ranges::lower_bound(scores, score, std::greater()) - scores.begin();
}

QList<UserGameLevel> Games::getLevels(const Call& call) const {
    const int user = m_accounts.get(call.id<int>()).id;
    QList<UserGameLevel> levels;
    for (const GameFacts& game : catalogue::games()) {
        UserGameLevel mine = progress(user, game.onlineId);
        mine.GameRank = 1 + countAbove(mine.GameScore.value_or(0), game.onlineId);
        levels.append(mine);
    }
    return levels;
}

} // namespace platform
