#pragma once

#include "Core/Records/Model/Leaderboard.h"
#include "platform/Games/Games.h"

namespace platform {

//! How far somebody was in a game when the season and the day of their latest results began.
struct RankingMark {
    Q_GADGET
    FIELD(int, userId) = 0;
    FIELD(int, gameId) = 0;
    FIELD(int, season) = 0;
    FIELD(qint64, day) = 0;
    FIELD(qint64, seasonScore) = 0;
    FIELD(qint64, dayScore) = 0;
    FIELD(qint64, dayExperience) = 0;
};

struct RankingState {
    Q_GADGET
    FIELD(QList<RankingMark>, marks);
};

//! Rankings of the month's season and of levels, for each game and over all.
class Leaderboard {
public:
    Leaderboard(Server& server, Accounts& accounts, Games& games);

private:
    struct Standing {
        int user = 0;
        qint64 value = 0;
        qint64 before = 0; //!< when the day began
    };
    struct Progress {
        Standing season, experience;
    };
    struct Ranking {
        explicit Ranking(QList<Standing> all);
        QList<Standing> standings; //!< of those who have any, the best first
        QHash<int, int> placesBefore;
    };
    struct Scope {
        int game = 0; //!< 0: all together
        Ranking season, level;
    };
    struct Rankings {
        qint64 day = 0;
        qsizetype users = 0;
        std::vector<Scope> scopes; //!< all together last
    };

    void mark(int user, int game);
    Progress progress(int user, int game, DateTime now) const;
    //! Worked out anew only when something has changed: that takes long with many users.
    const Rankings& rankings(DateTime now);

    Velk::Model::Leaderboard::LeaderboardBundle getBundle(const Call& call);

    Server& m_server;
    Accounts& m_accounts;
    Games& m_games;
    RankingState m_state;
    QHash<qint64, qsizetype> m_places;  //!< of the marks
    std::optional<Rankings> m_rankings; //!< none since somebody has played
};

} // namespace platform
