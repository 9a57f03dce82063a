#pragma once

#include "Core/Records/Api/Account.h"
#include "Core/Records/Api/Market.h"
#include "Core/Records/UserData.h"
#include "Lobby/Startup/FetchWithRetry.h"

#include <QCoro/QCoroTask>

class VelkManager;

//! Everything that the lobby and the games read from memory later, as the server gave it at the start.
struct StartUpCatalogues {
    List<Bot> bots;
    List<UserGameLevel> gameLevels;
    std::optional<GameConfigResponse> games;
    std::optional<ChestConfig> chests;
    std::optional<MarketConfig> market;
    List<UserMainUnit> wallet;
    std::optional<SpinnerConfig> spinner;
    std::optional<VideoAdConfigResponse> videoAds;
    std::optional<ReportConfig> reports;
    List<LotteryModel> lotteries;

    //! Asks for all of them at the same time, each with tries of its own.
    static QCoro::Task<StartUpCatalogues> fetch(VelkManager* root, host::CancellationToken run,
                                                RetriesAllowed retriesAllowed);
    //! The first thing that is missing, for the log; null when everything is there.
    const char* missing() const;
    //! Puts all of it into the live data and the device's files. Only for complete catalogues.
    QCoro::Task<> store(VelkManager* root, host::CancellationToken run) const;
};
