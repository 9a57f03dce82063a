#pragma once

#include "Core/Records/Api/Account.h"
#include "Network/Api/WebApi/WebApiBase.h"

//! The game catalogue with the defaults of rooms and quick matches. Each operation asks the server; null on
//! failure.
class GameApi : public WebApiBase {
public:
    using GameConfigResponse = ::GameConfigResponse;

    explicit GameApi(ApiContext app) : WebApiBase(std::move(app)) {}

    QCoro::Task<std::optional<GameConfigResponse>> GetGameConfig();
    QCoro::Task<List<std::shared_ptr<Game>>> GetAllGames();
    QCoro::Task<List<RoomConfigDefault>> GetRoomConfigDefault();
    QCoro::Task<List<QuickMatchConfig>> GetQuickMatchConfig();
    QCoro::Task<List<GameLength>> GetGameLength(int gameId);
};
