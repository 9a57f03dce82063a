#pragma once

#include "Core/Records/Model/Leaderboard.h"
#include "Network/Api/WebApi/WebApiBase.h"

//! The leaderboards of all games at once.
class LeaderboardApi : public WebApiBase {
public:
    static constexpr int TimeoutSeconds = 20;

    explicit LeaderboardApi(ApiContext app) : WebApiBase(std::move(app)) {}

    Result<Velk::Model::Leaderboard::LeaderboardBundle> GetAsync(const host::CancellationToken& ct = {});
};
