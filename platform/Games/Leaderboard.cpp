#include "platform/Games/Leaderboard.h"

#include "platform/Server/FixedChance.h"

#include <QSet>

using namespace Qt::StringLiterals;

namespace platform {

using namespace Velk::Model::Leaderboard;

static constexpr int PodiumSize = 3, NearbyOnEachSide = 10;

Leaderboard::Leaderboard(Server& server, Accounts& accounts, Games& games)
    : m_server(server), m_accounts(accounts), m_games(games) {
    server.routes.get(u"/api/v2/game/leaderboard"_s, this, &Leaderboard::getBundle);
}

LeaderboardBundle Leaderboard::getBundle(const Call& call) const {
    const DateTime now = m_server.clock.now();
    const QDate first(now.date().year(), now.date().month(), 1);
    const auto midnight = [](QDate date) {
        return DateTime(date.year(), date.month(), date.day(), 0, 0, 0, DateTime::Kind::Utc);
    };
    LeaderboardBundle bundle;
    bundle.GeneratedAtUtc = DateTimeOffset(now);
    bundle.ComparisonCutoffUtc = DateTimeOffset(now.dayStart());
    bundle.Season = LeaderboardSeason{.Id = first.year() * 100 + first.month(),
                                      .Name = u"فصل %1"_s.arg(first.month()),
                                      .StartDate = first.toString(Qt::ISODate),
                                      .EndDateExclusive = first.addMonths(1).toString(Qt::ISODate),
                                      .StartsAtUtc = DateTimeOffset(midnight(first)),
                                      .EndsAtUtc = DateTimeOffset(midnight(first.addMonths(1)))};

    QSet<int> named;
    const auto rank = [&](QList<Standing> standings, bool isSeason) {
        standings.removeIf([](const Standing& standing) { return standing.value == 0; });
        std::stable_sort(standings.begin(), standings.end(),
                         [](const Standing& a, const Standing& b) { return a.value > b.value; });
        const auto entry = [&](qsizetype place) {
            const Standing& standing = standings[place];
            named.insert(standing.user);
            LeaderboardEntry entry{.UserId = standing.user, .Position = int(place) + 1};
            (isSeason ? entry.Cups : entry.Level) = standing.value;
            entry.Score = standing.value;
            const quint64 day = quint64(now.ticks() / TimeSpan::TicksPerDay);
            entry.PlaceChange = int(fixedChance(quint64(standing.user) << 32 | day) * 7) - 3;
            return entry;
        };
        LeaderboardBoard board{.Status = LeaderboardBoardStatus::Ok,
                               .ParticipantCount = int(standings.size())};
        board.Podium = board.Nearby = List<LeaderboardEntry>::emptyList();
        for (qsizetype place = 0; place < std::min<qsizetype>(PodiumSize, standings.size()); ++place)
            board.Podium.append(entry(place));
        const auto caller = std::find_if(standings.begin(), standings.end(), [&](const Standing& standing) {
            return standing.user == call.user;
        });
        // Who isn't ranked yet sees the places after the podium
        qsizetype centre = PodiumSize + NearbyOnEachSide;
        if (caller != standings.end()) {
            centre = caller - standings.begin();
            board.CallerPosition = int(centre) + 1;
        }
        for (qsizetype place = std::max<qsizetype>(0, centre - NearbyOnEachSide);
             place <= std::min(centre + NearbyOnEachSide, standings.size() - 1); ++place)
            board.Nearby.append(entry(place));
        return board;
    };

    const qsizetype users = m_accounts.all().size();
    QList<Standing> allSeason(users), allLevel(users);
    bundle.Games = List<LeaderboardScope>::emptyList();
    int order = 0;
    for (const GameFacts& game : catalogue::games()) {
        if (!game.isOnline) continue; // its results stay on the device
        QList<Standing> season(users), level(users);
        for (qsizetype i = 0; i < users; ++i) {
            const int user = m_accounts.all()[i].id;
            const UserGameLevel progress = m_games.progress(user, game.onlineId);
            season[i] = {user, progress.GameScore.value_or(0)};
            level[i] = {user, qint64(UserGameLevel::GetScore(progress))};
            allSeason[i] = {user, allSeason[i].value + season[i].value};
            allLevel[i] = {user, std::max(allLevel[i].value, level[i].value)};
        }
        const auto& entry =
            *std::find_if(catalogue::gameConfig().Games.begin(), catalogue::gameConfig().Games.end(),
                          [&](const auto& entry) { return entry->Id == game.onlineId; });
        bundle.Games.append({.GameId = game.onlineId,
                             .Name = entry->Name,
                             .Icon = entry->Icon,
                             .DisplayOrder = ++order,
                             .Season = rank(season, true),
                             .Level = rank(level, false)});
    }
    bundle.Global = LeaderboardScope{.Name = u"همه‌ی بازی‌ها"_s,
                                     .Season = rank(allSeason, true),
                                     .Level = rank(allLevel, false)};

    bundle.Users = List<LeaderboardProfile>::emptyList();
    for (const int id : std::as_const(named)) {
        const User& user = m_accounts.get(id).user;
        bundle.Users.append(
            {.UserId = id, .Username = user.Username, .Name = user.Name, .Avatar = user.Avatar});
    }
    return bundle;
}

} // namespace platform
