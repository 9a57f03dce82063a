#pragma once

#include "Core/Records/Api/Market.h"
#include "Core/Records/Lottery.h"
#include "Core/Records/LotteryLeaderboard.h"
#include "Network/Api/WebApi/WebApiBase.h"

//! The game economy: the server's clock, the wallet, the market, chests, spinner, video ads, lotteries and
//! bug reports. Each operation asks the server anew. Where no ApiResult is given, the value is null, or
//! false, on failure.
class VelkApi : public WebApiBase {
public:
    using TimeUtcNow = ::TimeUtcNow;
    using ReportConfig = ::ReportConfig;
    using ChestConfig = ::ChestConfig;
    using SpinnerConfig = ::SpinnerConfig;
    using VideoAdConfigResponse = ::VideoAdConfigResponse;
    using MarketConfig = ::MarketConfig;

    explicit VelkApi(ApiContext app) : WebApiBase(std::move(app)) {}

    QCoro::Task<std::optional<DateTime>> GetUtcNow();

    //! The wallet of the signed-in user, whatever the argument says.
    QCoro::Task<List<UserMainUnit>> GetUserMainUnits(int userId = 0);
    QCoro::Task<std::optional<MarketConfig>> GetMarketConfig();
    QCoro::Task<List<ContentShopItem>> GetContentShopItem();
    QCoro::Task<List<MarketPlatform>> GetMarketPlatform();
    Result<ContentPurchaseResponse> PurchaseContentAsync(int contentShopItemId);
    QCoro::Task<bool> AddTransactionContentItem(std::optional<TransactionContentItem> item);

    QCoro::Task<std::optional<ChestConfig>> GetChestConfig();
    QCoro::Task<List<Chest>> GetChest();
    QCoro::Task<List<ChestDetail>> GetChestDetails();
    QCoro::Task<List<ChestDetailsWeight>> GetChestDetailsWeight();
    QCoro::Task<List<ChestGame>> GetChestGame();

    QCoro::Task<std::optional<SpinnerConfig>> GetSpinnerConfig();
    QCoro::Task<List<LuckySpinner>> GetLuckySpinner();
    QCoro::Task<List<LuckySpinnerDetail>> GetLuckySpinnerDetail();
    //! The spin as the server recorded it, with the prize that it chose.
    QCoro::Task<std::optional<UserLuckySpinner>>
    AddUserLuckySpinner(const std::optional<UserLuckySpinner>& spinner);

    QCoro::Task<std::optional<VideoAdConfigResponse>> GetVideoAdConfig();
    QCoro::Task<List<VideoAd>> GetVideoAd();
    QCoro::Task<List<VideoAdsDetail>> GetVideoAdsDetail();
    QCoro::Task<std::optional<UserVideoAd>> AddUserVideoAd(const std::optional<UserVideoAd>& ad);

    QCoro::Task<std::optional<ReportConfig>> GetReportConfig();
    QCoro::Task<List<ReportBugCategory>> GetReportBugCategory();
    QCoro::Task<bool> AddReportBug(std::optional<ReportBug> reportBug);

    QCoro::Task<List<LotteryModel>> GetLotteryAll();
    QCoro::Task<List<LotteryModel>> GetLotteryDetailed();
    //! A list of one lottery.
    QCoro::Task<List<LotteryModel>> GetLotteryById(int lotteryId);
    QCoro::Task<List<LotteryModel>> GetLotteryTickets(int lotteryId);
    QCoro::Task<std::optional<LotteryLeaderboardResponse>> GetLotteryLeaderboard(int lotteryId);
    QCoro::Task<List<LotteryHistoryDto>> GetLotteryWinner();

    // Older routes of the market
    QCoro::Task<List<MainUnit>> GetMainUnit();
    QCoro::Task<List<GameContent>> GetGameContent();
    QCoro::Task<List<UserGameContent>> GetUserGameContent();
    QCoro::Task<List<TransactionDailyMainUnit>> GetTransactionDailyMainUnit();
    QCoro::Task<List<TransactionContentItem>> GetTransactionContentItem();
    QCoro::Task<bool> AddTransactionDailyMainUnit(const TransactionDailyMainUnit& data);
    QCoro::Task<bool> AddUserWinReward(const UserWinReward& reward);
};
