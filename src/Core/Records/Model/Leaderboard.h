#pragma once

#include "Core/Records/Field.h"

#include <QHash>

namespace Velk::Model::Leaderboard {

namespace LeaderboardBoardStatus {
inline constexpr QLatin1StringView Ok("ok");
inline constexpr QLatin1StringView NoActiveSeason("noActiveSeason");
} // namespace LeaderboardBoardStatus

enum class LeaderboardMovement : int { Hidden = 0, Neutral = 1, Up = 2, Down = 3 };

//! A place in a ranking; LeaderboardBundle::Users tells who holds it.
struct LeaderboardEntry {
    Q_GADGET
    FIELD_KEY(int, UserId, "userId") = 0;
    FIELD_KEY(int, Position, "position") = 0;
    FIELD_KEY(std::optional<qint64>, Cups, "cups");
    FIELD_KEY(std::optional<qint64>, Level, "level");
    FIELD_KEY(std::optional<qint64>, Score, "score");
    FIELD_KEY(std::optional<int>, PlaceChange, "placeChange");
};

struct LeaderboardBoard {
    Q_GADGET
    FIELD_KEY(QString, Status, "status"); //!< LeaderboardBoardStatus
    FIELD_KEY(int, ParticipantCount, "participantCount") = 0;
    FIELD_KEY(std::optional<int>, CallerPosition, "callerPosition");
    FIELD_KEY(List<LeaderboardEntry>, Podium, "podium");
    FIELD_KEY(List<LeaderboardEntry>, Nearby, "nearby"); //!< the places around the asking user
};

//! The rankings of one game, or of all.
struct LeaderboardScope {
    Q_GADGET
    FIELD_KEY(std::optional<int>, GameId, "gameId");
    FIELD_KEY(QString, Name, "name");
    FIELD_KEY(QString, Icon, "icon");
    FIELD_KEY(int, DisplayOrder, "displayOrder") = 0;
    FIELD_KEY(std::optional<LeaderboardBoard>, Season, "season"); //!< ranking of the season
    FIELD_KEY(std::optional<LeaderboardBoard>, Level, "level");   //!< ranking by level
};

struct LeaderboardSeason {
    Q_GADGET
    FIELD_KEY(int, Id, "id") = 0;
    FIELD_KEY(QString, Name, "name");
    FIELD_KEY(QString, StartDate, "startDate");
    FIELD_KEY(QString, EndDateExclusive, "endDateExclusive");
    FIELD_KEY(DateTimeOffset, StartsAtUtc, "startsAtUtc");
    FIELD_KEY(DateTimeOffset, EndsAtUtc, "endsAtUtc");
};

struct LeaderboardProfile {
    Q_GADGET
    FIELD_KEY(int, UserId, "userId") = 0;
    FIELD_KEY(QString, Username, "username");
    FIELD_KEY(QString, Name, "name");
    FIELD_KEY(QString, Avatar, "avatar");
};

//! All rankings in one reply.
struct LeaderboardBundle {
    Q_GADGET
    FIELD_KEY(DateTimeOffset, GeneratedAtUtc, "generatedAtUtc");
    FIELD_KEY(std::optional<DateTimeOffset>, ComparisonCutoffUtc, "comparisonCutoffUtc");
    FIELD_KEY(std::optional<LeaderboardSeason>, Season, "season");
    FIELD_KEY(std::optional<LeaderboardScope>, Global, "global");
    FIELD_KEY(List<LeaderboardScope>, Games, "games");
    FIELD_KEY(List<LeaderboardProfile>, Users, "users"); //!< everyone named in a ranking, once
};

namespace LeaderboardPlaceChange {
LeaderboardMovement Movement(std::optional<int> placeChange);
}

namespace LeaderboardProfiles {
//! The users of a bundle by their ids.
QHash<int, LeaderboardProfile> Index(const LeaderboardBundle* bundle);
//! The name to show, or null when the user has none.
QString DisplayName(const LeaderboardProfile* profile);
} // namespace LeaderboardProfiles

//! Finds the ranking to show. Results point into the bundle; a null bundle gives null or an empty list.
namespace LeaderboardSelection {
//! Whether both global rankings are there.
bool IsUsable(const LeaderboardBundle* bundle);
//! The global scope, then the games in their display order.
QList<const LeaderboardScope*> OrderedScopes(const LeaderboardBundle* bundle);
//! The scope of a game, or the global one when there is none or no game is given.
const LeaderboardScope* SelectScope(const LeaderboardBundle* bundle, std::optional<int> gameId);
const LeaderboardBoard* SelectBoard(const LeaderboardBundle* bundle, std::optional<int> gameId,
                                    bool showLevel);
} // namespace LeaderboardSelection

} // namespace Velk::Model::Leaderboard
