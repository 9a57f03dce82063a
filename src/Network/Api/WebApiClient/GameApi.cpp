#include "Network/Api/WebApiClient/GameApi.h"

#include "Network/Api/WebApi/MemberOf.h"
#include "Network/Api/WebApiClient/ApiRoutes.h"

using api::memberOf;

QCoro::Task<std::optional<GameConfigResponse>> GameApi::GetGameConfig() {
    return GetOffThread<GameConfigResponse>(ApiRoutes::GameConfig, {.requireAuth = false});
}

QCoro::Task<List<std::shared_ptr<Game>>> GameApi::GetAllGames() {
    return memberOf(GetGameConfig(), &GameConfigResponse::Games);
}

QCoro::Task<List<RoomConfigDefault>> GameApi::GetRoomConfigDefault() {
    return memberOf(GetGameConfig(), &GameConfigResponse::RoomConfigDefaults);
}

QCoro::Task<List<QuickMatchConfig>> GameApi::GetQuickMatchConfig() {
    return memberOf(GetGameConfig(), &GameConfigResponse::QuickMatchConfigs);
}

QCoro::Task<List<GameLength>> GameApi::GetGameLength(int gameId) {
    return Get<List<GameLength>>(ApiRoutes::GameLength(gameId), {.requireAuth = false});
}
