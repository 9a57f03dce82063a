#include "Network/Api/WebApiClient/VelkApi.h"

#include "Core/Records/Model/Referral.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApi/MemberOf.h"
#include "Network/Api/WebApiClient/ApiRoutes.h"
#include "Network/Api/WebApiClient/MarketV2CatalogMapper.h"

using api::memberOf;
using Velk::Model::Referral::EmptyRequestBody;

static api::ApiCall withoutToken() { return {.requireAuth = false}; }

QCoro::Task<std::optional<DateTime>> VelkApi::GetUtcNow() {
    auto asking = Get<::TimeUtcNow>(ApiRoutes::GetUtcNow, withoutToken());
    const auto time = co_await std::move(asking);
    co_return time ? std::optional(time->UtcNow) : std::nullopt;
}

QCoro::Task<List<UserMainUnit>> VelkApi::GetUserMainUnits(int) {
    return GetOffThread<List<UserMainUnit>>(ApiRoutes::MarketWallet);
}

QCoro::Task<std::optional<MarketConfig>> VelkApi::GetMarketConfig() {
    const auto reply = co_await GetOffThread<MarketV2ConfigResponse>(ApiRoutes::MarketConfig);
    co_return reply ? std::optional(MarketV2CatalogMapper::ToMarketConfig(*reply)) : std::nullopt;
}

QCoro::Task<List<ContentShopItem>> VelkApi::GetContentShopItem() {
    return memberOf(GetMarketConfig(), &::MarketConfig::ContentItems);
}

QCoro::Task<List<MarketPlatform>> VelkApi::GetMarketPlatform() {
    return memberOf(GetMarketConfig(), &::MarketConfig::Platforms);
}

QCoro::Task<ApiResult<ContentPurchaseResponse>> VelkApi::PurchaseContentAsync(int contentShopItemId) {
    return PostAsync<ContentPurchaseResponse>(ApiRoutes::MarketContentPurchase,
                                              ContentPurchaseRequest{.contentShopItemId = contentShopItemId});
}

QCoro::Task<bool> VelkApi::AddTransactionContentItem(std::optional<TransactionContentItem> item) {
    if (!item || !item->IdShopContentItem) co_return false;
    co_return (co_await PurchaseContentAsync(*item->IdShopContentItem)).IsSuccess();
}

QCoro::Task<std::optional<ChestConfig>> VelkApi::GetChestConfig() {
    return GetOffThread<::ChestConfig>(ApiRoutes::ChestConfig, withoutToken());
}

QCoro::Task<List<Chest>> VelkApi::GetChest() { return memberOf(GetChestConfig(), &::ChestConfig::Chests); }

QCoro::Task<List<ChestDetail>> VelkApi::GetChestDetails() {
    return memberOf(GetChestConfig(), &::ChestConfig::ChestDetails);
}

QCoro::Task<List<ChestDetailsWeight>> VelkApi::GetChestDetailsWeight() {
    return memberOf(GetChestConfig(), &::ChestConfig::ChestDetailsWeights);
}

QCoro::Task<List<ChestGame>> VelkApi::GetChestGame() {
    return memberOf(GetChestConfig(), &::ChestConfig::ChestGames);
}

QCoro::Task<std::optional<SpinnerConfig>> VelkApi::GetSpinnerConfig() {
    return GetOffThread<::SpinnerConfig>(ApiRoutes::SpinnerConfig, withoutToken());
}

QCoro::Task<List<LuckySpinner>> VelkApi::GetLuckySpinner() {
    return memberOf(GetSpinnerConfig(), &::SpinnerConfig::Spinners);
}

QCoro::Task<List<LuckySpinnerDetail>> VelkApi::GetLuckySpinnerDetail() {
    return memberOf(GetSpinnerConfig(), &::SpinnerConfig::Details);
}

QCoro::Task<std::optional<UserLuckySpinner>>
VelkApi::AddUserLuckySpinner(const std::optional<UserLuckySpinner>& spinner) {
    SpinnerClaimV2Request body;
    if (spinner) {
        body.luckySpinnerId = spinner->LuckySpinnerId.value_or(0);
        body.luckySpinnerDetailsId = spinner->LuckySpinnerDetailsId;
    }
    return Post<UserLuckySpinner>(ApiRoutes::AddUserLuckySpinner, body);
}

QCoro::Task<std::optional<VideoAdConfigResponse>> VelkApi::GetVideoAdConfig() {
    return GetOffThread<::VideoAdConfigResponse>(ApiRoutes::VideoAdConfig, withoutToken());
}

QCoro::Task<List<VideoAd>> VelkApi::GetVideoAd() {
    return memberOf(GetVideoAdConfig(), &::VideoAdConfigResponse::VideoAds);
}

QCoro::Task<List<VideoAdsDetail>> VelkApi::GetVideoAdsDetail() {
    return memberOf(GetVideoAdConfig(), &::VideoAdConfigResponse::Details);
}

QCoro::Task<std::optional<UserVideoAd>> VelkApi::AddUserVideoAd(const std::optional<UserVideoAd>& ad) {
    VideoAdClaimV2Request body;
    if (ad) {
        body.videoAdsId = ad->VideoAdsId.value_or(0);
        body.videoAdsDetailsId = ad->VideoAdsDetailsId.value_or(0);
    }
    return Post<UserVideoAd>(ApiRoutes::AddUserVideoAd, body);
}

QCoro::Task<std::optional<ReportConfig>> VelkApi::GetReportConfig() {
    return GetOffThread<::ReportConfig>(ApiRoutes::ReportConfig, withoutToken());
}

QCoro::Task<List<ReportBugCategory>> VelkApi::GetReportBugCategory() {
    return memberOf(GetReportConfig(), &::ReportConfig::BugCategories);
}

QCoro::Task<bool> VelkApi::AddReportBug(std::optional<ReportBug> reportBug) {
    if (!reportBug) co_return false;
    const BugReportSubmitV2Request body{.categoryId = reportBug->IdReportBugCategory,
                                        .body = reportBug->Body,
                                        .roomId = reportBug->IdRoom,
                                        .presentId = reportBug->IdPresent,
                                        .extraData = reportBug->ExtraData,
                                        .stateIn = reportBug->StateIn,
                                        .bundleVersionCode = reportBug->BundleVersionCode};
    co_return (co_await PostAsync<NoValue>(ApiRoutes::AddReportBug, body)).IsSuccess();
}

QCoro::Task<List<LotteryModel>> VelkApi::GetLotteryAll() {
    return Get<List<LotteryModel>>(ApiRoutes::LotteryGetAll(), withoutToken());
}

QCoro::Task<List<LotteryModel>> VelkApi::GetLotteryDetailed() {
    const QString route = ApiRoutes::LotteryGetDetailed();
    auto asking = GetAsync<List<LotteryModel>>(route, {.deserializeInBackground = true});
    const auto result = co_await std::move(asking);
    const QString status = QString::number(result.HttpStatus());
    if (!result.IsSuccess())
        VelkLog::Warning(QStringLiteral("[VelkApi] GET %1 failed: kind=%2, status=%3, code=%4, traceId=%5")
                             .arg(route, nameOf(result.ErrorKind()), status,
                                  QString::number(result.ErrorCode()),
                                  result.TraceId().isNull() ? QStringLiteral("none") : result.TraceId()));
    else if (result.Value().isNull())
        VelkLog::Warning(
            QStringLiteral("[VelkApi] GET %1 returned a null payload with HTTP %2").arg(route, status));
    co_return result.Value();
}

QCoro::Task<List<LotteryModel>> VelkApi::GetLotteryById(int lotteryId) {
    const auto lottery = co_await Get<LotteryModel>(ApiRoutes::LotteryGetById(lotteryId));
    co_return lottery ? List<LotteryModel>{*lottery} : List<LotteryModel>();
}

QCoro::Task<List<LotteryModel>> VelkApi::GetLotteryTickets(int lotteryId) {
    return Get<List<LotteryModel>>(ApiRoutes::LotteryGetTickets(lotteryId));
}

QCoro::Task<std::optional<LotteryLeaderboardResponse>> VelkApi::GetLotteryLeaderboard(int lotteryId) {
    return Get<LotteryLeaderboardResponse>(ApiRoutes::LotteryGetLeaderboard(lotteryId));
}

QCoro::Task<List<LotteryHistoryDto>> VelkApi::GetLotteryWinner() {
    return Get<List<LotteryHistoryDto>>(ApiRoutes::LotteryGetWinner());
}

QCoro::Task<List<MainUnit>> VelkApi::GetMainUnit() {
    return Post<List<MainUnit>>(ApiRoutes::GetMainUnit, EmptyRequestBody());
}

QCoro::Task<List<GameContent>> VelkApi::GetGameContent() {
    return Post<List<GameContent>>(ApiRoutes::GetGameContent, EmptyRequestBody());
}

QCoro::Task<List<UserGameContent>> VelkApi::GetUserGameContent() {
    return Post<List<UserGameContent>>(ApiRoutes::GetUserGameContent, EmptyRequestBody());
}

QCoro::Task<List<TransactionDailyMainUnit>> VelkApi::GetTransactionDailyMainUnit() {
    return Post<List<TransactionDailyMainUnit>>(ApiRoutes::GetTransactionDailyMainUnit, EmptyRequestBody());
}

QCoro::Task<List<TransactionContentItem>> VelkApi::GetTransactionContentItem() {
    return Post<List<TransactionContentItem>>(ApiRoutes::GetTransactionContentItem, EmptyRequestBody());
}

QCoro::Task<bool> VelkApi::AddTransactionDailyMainUnit(const TransactionDailyMainUnit& data) {
    return api::isSuccess(PostAsync<NoValue>(ApiRoutes::AddTransactionDailyMainUnit, data));
}

QCoro::Task<bool> VelkApi::AddUserWinReward(const UserWinReward& reward) {
    return api::isSuccess(PostAsync<NoValue>(ApiRoutes::AddUserWinReward, reward));
}
