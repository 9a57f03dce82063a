#include "Network/Api/WebApiClient/MarketV2CatalogMapper.h"

#include <QSet>

#include <algorithm>
#include <limits>

namespace {

using Pack = MainUnitShopItemV2Dto;

constexpr quint8 packScope = 1;      // of rewards and discounts
constexpr quint8 mainUnitReward = 1; // an amount of a main unit
constexpr int coin = 1;
constexpr int gem = 2;

// The first present one of two
QString either(const QString& a, const QString& b) { return a.isNull() ? b : a; }
template <class T>
std::optional<T> either(std::optional<T> a, std::optional<T> b) {
    return a ? a : b;
}
template <class T, class... Others>
T either(const T& a, const T& b, const Others&... others) {
    return either(either(a, b), others...);
}

template <class Row>
const Row* findForPack(const List<std::optional<Row>>& rows, int packId, auto&& fits) {
    for (const auto& row : rows)
        if (row && row->shopScope == packScope && row->shopItemId == packId && fits(*row)) return &*row;
    return nullptr;
}

//! The main unit that the texts of a pack speak of; the first text that names one decides.
std::optional<int> InferIdMainUnitFromSku(std::initializer_list<QString> hints) {
    for (const QString& hint : hints) {
        const QString text = hint.toUpper();
        if (text.contains(QLatin1String("GEM")) || text.contains(QStringLiteral("الماس"))) return gem;
        if (text.contains(QLatin1String("COIN")) || text.contains(QStringLiteral("سکه"))) return coin;
    }
    return {};
}

MainUnitShopItem ToShopItem(const MarketConfig& config, const Pack& main, const Pack& shop,
                            const MarketProductMappingV2Dto* mapping) {
    const auto* reward = findForPack(config.Rewards, main.id, [](const ShopItemRewardV2Dto& row) {
        return row.rewardType == mainUnitReward;
    });
    const auto* discount = findForPack(config.ActiveDiscounts, main.id, [](const auto&) { return true; });

    MainUnitShopItem item;
    item.Id = main.id;
    item.Name = either(main.name, shop.name);
    item.Description = either(main.description, shop.description);
    item.Detail = either(main.detail, shop.detail);
    item.Currency = either(main.currency, shop.currency);
    if (const auto price = either(main.basePrice, shop.basePrice, shop.currencyPrice, main.currencyPrice))
        item.CurrencyPrice =
            int(std::clamp<qint64>(*price, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
    item.State = either(main.state, shop.state);
    item.IconImage = either(main.iconImage, shop.iconImage);
    item.BackgroundImage = either(main.backgroundImage, shop.backgroundImage);
    item.ProductId = mapping && !mapping->productId.isEmpty() ? mapping->productId
                     : !main.productId.isEmpty()              ? main.productId
                                                              : shop.productId;
    item.MarketPlatformId = mapping ? std::optional(mapping->marketPlatformId)
                                    : either(main.marketPlatformId, shop.marketPlatformId);
    item.Order = either(main.order, shop.order);
    if (!item.Order && item.ProductId.startsWith(QLatin1String("seg"), Qt::CaseInsensitive)) item.Order = 0;

    // The shop row's unit goes before the pack's own
    item.IdMainUnit = either(reward ? reward->targetId : std::nullopt, shop.idMainUnit, shop.mainUnitId,
                             main.idMainUnit, main.mainUnitId);
    if (!item.IdMainUnit)
        item.IdMainUnit = InferIdMainUnitFromSku({item.ProductId, main.name, main.description, main.detail});
    item.Amount = either(reward ? reward->quantity : std::nullopt, shop.amount, main.amount);

    if (discount) {
        item.Discount = int(std::clamp<qint64>(discount->value, 0, 255));
        item.DiscountStartDateTime = discount->startDateTime;
        item.DiscountEndDateTime = discount->endDateTime;
        item.DiscountLabelImage = discount->discountLabelImage;
    }
    return item;
}

//! One row for each market that sells the pack, or one for all.
void AddMappedShopRows(MarketConfig& config, const Pack& main, const Pack& shop) {
    bool isMapped = false;
    for (const auto& mapping : std::as_const(config.ProductMappings)) {
        if (!mapping || !mapping->isActive || mapping->mainUnitShopItemId != main.id) continue;
        config.ShopItems.append(ToShopItem(config, main, shop, &*mapping));
        isMapped = true;
    }
    if (!isMapped) config.ShopItems.append(ToShopItem(config, main, shop, nullptr));
}

template <class T>
List<T> orEmpty(const List<T>& list) {
    return list.isNull() ? List<T>::emptyList() : list;
}

} // namespace

MarketConfig MarketV2CatalogMapper::ToMarketConfig(const MarketV2ConfigResponse& reply) {
    MarketConfig config;
    config.MainUnits = List<MainUnit>::emptyList();
    config.ShopItems = List<MainUnitShopItem>::emptyList();
    config.Platforms = List<MarketPlatform>::emptyList();
    config.InviteRewards = List<UserInviteReward>::emptyList();
    config.GameContents = List<GameContent>::emptyList();
    config.ContentItems = List<ContentShopItem>::emptyList();
    config.Rewards = orEmpty(reply.rewards);
    config.ProductMappings = orEmpty(reply.productMappings);
    config.ActiveDiscounts = orEmpty(reply.activeDiscounts);

    for (const auto& row : std::as_const(reply.platforms)) {
        if (!row) continue;
        MarketPlatform platform;
        platform.Id = row->id;
        platform.Name = row->name;
        platform.Description = row->description;
        platform.IconImage = row->iconImage;
        config.Platforms.append(platform);
    }

    for (const auto& row : std::as_const(reply.contentItems)) {
        if (!row) continue;
        ContentShopItem item;
        item.Id = row->id;
        item.Name = row->name;
        item.Description = row->description;
        item.Order = row->order;
        item.IdMainUnit = row->mainUnitId;
        item.MainUnitPrice = row->basePrice;
        item.State = row->state;
        item.IconImage = row->iconImage;
        item.BackgroundImage = row->backgroundImage;
        config.ContentItems.append(item);
    }

    // Of several rows with one id the first counts
    QList<Pack> shopRows;
    QHash<int, qsizetype> shopRowOf;
    for (const auto& row : std::as_const(reply.shopItems)) {
        if (!row || shopRowOf.contains(row->id)) continue;
        shopRowOf.insert(row->id, shopRows.size());
        shopRows.append(*row);
    }

    QSet<int> seen;
    for (const auto& main : std::as_const(reply.mainItems)) {
        if (!main) continue;
        seen.insert(main->id);
        const auto row = shopRowOf.constFind(main->id);
        AddMappedShopRows(config, *main, row != shopRowOf.cend() ? shopRows[*row] : Pack());
    }
    for (Pack& row : shopRows) {
        if (seen.contains(row.id)) continue;
        if (!row.order) row.order = 0;
        AddMappedShopRows(config, row, row);
    }
    return config;
}
