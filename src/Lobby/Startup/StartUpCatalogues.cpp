#include "Lobby/Startup/StartUpCatalogues.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkManager.h"
#include "Network/Api/WebApiClient/BotApi.h"
#include "Network/Api/WebApiClient/GameApi.h"
#include "Network/Api/WebApiClient/UserApi.h"
#include "Network/Api/WebApiClient/VelkApi.h"
#include "Storage/FileManagerController.h"

#include <algorithm>

QCoro::Task<StartUpCatalogues> StartUpCatalogues::fetch(VelkManager* root, host::CancellationToken run,
                                                        RetriesAllowed retriesAllowed) {
    const int userId = root->userData->user->Id;
    // Each of these starts at once
    auto botsTask =
        FetchWithRetry<List<Bot>>([api = root->botApi] { return api->GetAllBot(); },
                                  [](const List<Bot>& list) { return !list.isEmpty(); }, run, retriesAllowed);
    auto levelsTask = FetchWithRetry([api = root->userApi] { return api->GetCurrentUserGameLevels(); }, run,
                                     retriesAllowed);
    auto gamesTask =
        FetchWithRetry([api = root->gameApi] { return api->GetGameConfig(); }, run, retriesAllowed);
    auto chestsTask =
        FetchWithRetry([api = root->velkApi] { return api->GetChestConfig(); }, run, retriesAllowed);
    auto marketTask =
        FetchWithRetry([api = root->velkApi] { return api->GetMarketConfig(); }, run, retriesAllowed);
    auto walletTask = FetchWithRetry([api = root->velkApi, userId] { return api->GetUserMainUnits(userId); },
                                     run, retriesAllowed);
    auto spinnerTask =
        FetchWithRetry([api = root->velkApi] { return api->GetSpinnerConfig(); }, run, retriesAllowed);
    auto videoTask =
        FetchWithRetry([api = root->velkApi] { return api->GetVideoAdConfig(); }, run, retriesAllowed);
    auto reportTask =
        FetchWithRetry([api = root->velkApi] { return api->GetReportConfig(); }, run, retriesAllowed);
    auto lotteryTask =
        FetchWithRetry([api = root->velkApi] { return api->GetLotteryDetailed(); }, run, retriesAllowed);

    StartUpCatalogues all;
    all.bots = co_await botsTask;
    all.gameLevels = co_await levelsTask;
    all.games = co_await gamesTask;
    all.chests = co_await chestsTask;
    all.market = co_await marketTask;
    all.wallet = co_await walletTask;
    all.spinner = co_await spinnerTask;
    all.videoAds = co_await videoTask;
    all.reports = co_await reportTask;
    all.lotteries = co_await lotteryTask;
    co_return all;
}

const char* StartUpCatalogues::missing() const {
    const bool botsAreWhole = !bots.isEmpty() && std::all_of(bots.begin(), bots.end(), [](const Bot& bot) {
        return bot.user != nullptr;
    });
    const std::pair<bool, const char*> checks[] = {
        {botsAreWhole, "Cant get bot list from server"},
        {isAnswer(gameLevels), "Cant get UserGameLevel data from server"},
        {games && isAnswer(games->Games), "Cant get games data from server"},
        {games && isAnswer(games->RoomConfigDefaults), "Cant get RoomConfigDefault from server"},
        {games && isAnswer(games->QuickMatchConfigs), "Cant get QuickMatchConfig from server"},
        {chests && isAnswer(chests->Chests), "Cant get Chest data from server"},
        {chests && isAnswer(chests->ChestDetails), "Cant get ChestDetail data from server"},
        {chests && isAnswer(chests->ChestDetailsWeights), "Cant get ChestDetailsWeight data from server"},
        {chests && isAnswer(chests->ChestGames), "Cant get ChestGame data from server"},
        {market && isAnswer(market->MainUnits), "Cant get MainUnit data from server"},
        {market && isAnswer(market->ShopItems), "Cant get MainUnitShopItem data from server"},
        {market && isAnswer(market->Platforms), "Cant get MarketPlatform data from server"},
        {isAnswer(wallet), "Cant get UserMainUnit data from server"},
        {spinner && isAnswer(spinner->Spinners), "Cant get LuckySpinner data from server"},
        {spinner && isAnswer(spinner->Details), "Cant get LuckySpinnerDetail data from server"},
        {videoAds && isAnswer(videoAds->VideoAds), "Cant get tempVideoAd data from server"},
        {videoAds && isAnswer(videoAds->Details), "Cant get VideoAdsDetail data from server"},
        {reports && isAnswer(reports->BugCategories), "Cant get ReportBugCategory data from server"},
        {isAnswer(lotteries), "Cant get GetLottery data from server"},
    };
    for (const auto& [present, text] : checks)
        if (!present) return text;
    return nullptr;
}

static void tell(const char* what, const char* event) {
    VelkLog::Success(QString("Get %1 from server").arg(what));
    AnalyticsManager::LogEvent(QString("Loading_Step_%1_Success").arg(event));
}

template <class T>
static List<T> orEmpty(const List<T>& list) {
    return list.isNull() ? List<T>::emptyList() : list;
}

QCoro::Task<> StartUpCatalogues::store(VelkManager* root, host::CancellationToken run) const {
    // The live data changes in one go, so that nobody ever sees half of it
    const std::shared_ptr<UserData> data = root->userData;
    tell("bot list", "GetBotList");
    for (const Bot& bot : bots)
        bot.user->typeUser = TypeUser::Bot;
    root->BotList = bots;
    data->serverBot = bots;
    tell("UserGameLevel data", "GetUserGameLevel");
    data->user->UserGameLevel = gameLevels;
    tell("games data", "GetAllGames");
    data->ServerGames = games->Games;
    tell("RoomConfigDefault", "GetRoomConfig");
    data->roomConfigDefault = games->RoomConfigDefaults;
    tell("QuickMatchConfig", "GetQuickMatchConfig");
    data->quickMatchConfig = games->QuickMatchConfigs;
    tell("Chest data", "GetChest");
    data->chest = chests->Chests;
    tell("ChestDetail data", "ChestDetail");
    data->chestDetail = chests->ChestDetails;
    tell("ChestDetailsWeight data", "ChestDetailsWeight");
    data->chestDetailsWeight = chests->ChestDetailsWeights;
    tell("ChestGame data", "ChestGame");
    data->chestGame = chests->ChestGames;
    tell("MainUnit data", "MainUnit");
    data->mainUnit = market->MainUnits;
    tell("MainUnitShopItem data", "MainUnitShopItem");
    data->mainUnitShopItem = market->ShopItems;
    data->contentShopItem = orEmpty(market->ContentItems);
    tell("MarketPlatform data", "MarketPlatform");
    data->marketPlatform = market->Platforms;
    data->userInviteReward = orEmpty(market->InviteRewards);
    tell("UserMainUnit data", "UserMainUnit");
    data->userMainUnit = wallet;
    tell("LuckySpinner data", "LuckySpinner");
    data->luckySpinner = spinner->Spinners;
    tell("LuckySpinnerDetail data", "LuckySpinnerDetail");
    data->luckySpinnerDetail = spinner->Details;
    tell("tempVideoAd data", "VideoAd");
    data->videoAd = videoAds->VideoAds;
    tell("VideoAdsDetail data", "VideoAdsDetail");
    data->videoAdsDetail = videoAds->Details;
    tell("ReportBugCategory data", "ReportBugCategory");
    data->reportBugCategory = reports->BugCategories;
    tell("GetLottery data", "GetLottery");
    data->lotteryModel = lotteries;

    const std::shared_ptr<FileManager> files = root->fileManagerController->fileManager;
    co_await files->SaveBotOnFileAsync(bots);
    co_await files->SaveUserOnFileAsync(data->user);
    co_await files->SaveGameOnFileAsync(games->Games);
    run.throwIfCancelled();
}
