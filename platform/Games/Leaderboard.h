#pragma once

#include "Core/Records/Model/Leaderboard.h"
#include "platform/Games/Games.h"

namespace platform {

//! Rankings of the month's season and of levels, for each game and over all.
class Leaderboard {
public:
    Leaderboard(Server& server, Accounts& accounts, Games& games);

private:
    struct Standing {
        int user = 0;
        qint64 value = 0;
    };

    Velk::Model::Leaderboard::LeaderboardBundle getBundle(const Call& call) const;

    Server& m_server;
    Accounts& m_accounts;
    Games& m_games;
};

} // namespace platform
