#pragma once

#include "Core/Records/Chest.h"
#include "Core/Records/Economy.h"
#include "Core/Records/Rewards.h"
#include "Core/Records/Shop.h"
#include "Core/Records/Support.h"

// The game economy on the wire: catalogues, claims and purchases.

struct TimeUtcNow {
    Q_GADGET
    FIELD(DateTime, UtcNow);
};

struct ReportConfig {
    Q_GADGET
    FIELD(List<::ReportBugCategory>, BugCategories);
};

struct ChestConfig {
    Q_GADGET
    FIELD(List<::Chest>, Chests);
    FIELD(List<::ChestDetail>, ChestDetails);
    FIELD(List<::ChestDetailsWeight>, ChestDetailsWeights);
    FIELD(List<::ChestGame>, ChestGames);
};

struct SpinnerConfig {
    Q_GADGET
    FIELD(List<::LuckySpinner>, Spinners);
    FIELD(List<::LuckySpinnerDetail>, Details);
};

struct VideoAdConfigResponse {
    Q_GADGET
    FIELD(List<::VideoAd>, VideoAds);
    FIELD(List<::VideoAdsDetail>, Details);
};

//! A currency pack, sold for money.
struct MainUnitShopItemV2Dto {
    Q_GADGET
    FIELD(int, id) = 0;
    FIELD(QString, name);
    FIELD(QString, description);
    FIELD(QString, detail);
    FIELD(std::optional<int>, order);
    FIELD(std::optional<int>, currency);
    FIELD(std::optional<qint64>, basePrice);
    FIELD(std::optional<qint64>, currencyPrice);
    FIELD(std::optional<int>, maxPurchasePerUser);
    FIELD(std::optional<quint8>, state);
    FIELD(std::optional<quint8>, behaviorType);
    FIELD(QString, iconImage);
    FIELD(QString, backgroundImage);
    FIELD(QString, productId);
    FIELD(std::optional<int>, marketPlatformId);
    FIELD(std::optional<int>, idMainUnit);
    FIELD(std::optional<int>, mainUnitId);
    FIELD(std::optional<qint64>, amount);
};

//! Content sold for a main unit.
struct ContentShopItemV2Dto {
    Q_GADGET
    FIELD(int, id) = 0;
    FIELD(QString, name);
    FIELD(QString, description);
    FIELD(std::optional<int>, order);
    FIELD(std::optional<quint8>, mainUnitId); //!< unit of the price
    FIELD(std::optional<qint64>, basePrice);
    FIELD(std::optional<int>, maxPurchasePerUser);
    FIELD(std::optional<quint8>, state);
    FIELD(std::optional<quint8>, behaviorType);
    FIELD(QString, iconImage);
    FIELD(QString, backgroundImage);
};

struct MarketPlatformV2Dto {
    Q_GADGET
    FIELD(int, id) = 0;
    FIELD(QString, name);
    FIELD(QString, description);
    FIELD(QString, iconImage);
};

//! What a shop row grants.
struct ShopItemRewardV2Dto {
    Q_GADGET
    FIELD(int, id) = 0;
    FIELD(quint8, shopScope) = 0; //!< 1: currency packs
    FIELD(int, shopItemId) = 0;
    FIELD(quint8, rewardType) = 0;       //!< 1: an amount of a main unit
    FIELD(std::optional<int>, targetId); //!< the main unit
    FIELD(std::optional<qint64>, quantity);
    FIELD(std::optional<int>, durationMinutes);
    FIELD(quint8, behaviorType) = 0;
    FIELD(int, displayOrder) = 0;
    FIELD(bool, isBonusEligible) = false;
};

//! The product that a currency pack is on one market.
struct MarketProductMappingV2Dto {
    Q_GADGET
    FIELD(int, id) = 0;
    FIELD(int, mainUnitShopItemId) = 0;
    FIELD(int, marketPlatformId) = 0;
    FIELD(QString, productId);
    FIELD(bool, isActive) = false;
};

struct ShopDiscountV2Dto {
    Q_GADGET
    FIELD(int, id) = 0;
    FIELD(QString, name);
    FIELD(quint8, shopScope) = 0; //!< 1: currency packs
    FIELD(int, shopItemId) = 0;
    FIELD(quint8, discountType) = 0;
    FIELD(qint64, value) = 0;
    FIELD(DateTime, startDateTime);
    FIELD(DateTime, endDateTime);
    FIELD(QString, discountLabelImage);
};

//! The market catalogue as the server sends it. Its entries may be null.
struct MarketV2ConfigResponse {
    Q_GADGET
    FIELD(List<std::optional<::MainUnitShopItemV2Dto>>, mainItems);
    FIELD(List<std::optional<::MainUnitShopItemV2Dto>>, shopItems); //!< may fill what a main item lacks
    FIELD(List<std::optional<::ContentShopItemV2Dto>>, contentItems);
    FIELD(List<std::optional<::MarketPlatformV2Dto>>, platforms);
    FIELD(List<std::optional<::ShopItemRewardV2Dto>>, rewards);
    FIELD(List<std::optional<::MarketProductMappingV2Dto>>, productMappings);
    FIELD(List<std::optional<::ShopDiscountV2Dto>>, activeDiscounts);
};

//! The market catalogue as the app uses it.
struct MarketConfig {
    Q_GADGET
    FIELD(List<::MainUnit>, MainUnits);
    FIELD(List<::MainUnitShopItem>, ShopItems);
    FIELD(List<::MarketPlatform>, Platforms);
    FIELD(List<::UserInviteReward>, InviteRewards);
    FIELD(List<::GameContent>, GameContents);
    FIELD(List<::ContentShopItem>, ContentItems);
    FIELD(List<std::optional<::ShopItemRewardV2Dto>>, Rewards);
    FIELD(List<std::optional<::MarketProductMappingV2Dto>>, ProductMappings);
    FIELD(List<std::optional<::ShopDiscountV2Dto>>, ActiveDiscounts);
};

struct ContentPurchaseRequest {
    Q_GADGET
    FIELD(int, contentShopItemId) = 0;
};

struct ContentPurchaseResponse {
    Q_GADGET
    FIELD(qint64, transactionId) = 0;
    FIELD(std::optional<int>, contentShopItemId);
    FIELD(std::optional<qint64>, finalPrice);
    FIELD(std::optional<quint8>, payMainUnitId); //!< unit paid with
    FIELD(std::optional<quint8>, state);         //!< 2: bought
};

struct SpinnerClaimV2Request {
    Q_GADGET
    FIELD(int, luckySpinnerId) = 0;
    FIELD(std::optional<int>, luckySpinnerDetailsId);
};

struct VideoAdClaimV2Request {
    Q_GADGET
    FIELD(int, videoAdsId) = 0;
    FIELD(int, videoAdsDetailsId) = 0;
};

struct BugReportSubmitV2Request {
    Q_GADGET
    FIELD(int, categoryId) = 0;
    FIELD(QString, body);
    FIELD(std::optional<qint64>, roomId);
    FIELD(std::optional<qint64>, presentId);
    FIELD(QString, extraData);
    FIELD(std::optional<int>, stateIn);
    FIELD(std::optional<int>, bundleVersionCode);
};
