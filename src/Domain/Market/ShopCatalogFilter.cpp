/*
 * Reduces the shop's rows to one for each pack and sorts them for display. ForActiveStore finds
 * the platform of the current store, drops rows of other platforms where it can, and leaves the
 * rest to DeduplicateByShopId. That one groups rows by `Id`, takes one from each group through
 * PickPreferredRow, and sorts the result.
 */
#include "Domain/Market/ShopCatalogFilter.h"

#include "Core/App/VelkManager.h"
#include "Domain/Market/StoreChannel.h"

#include <algorithm>
#include <limits>
#include <tuple>

//! What builds for other markets show.
static constexpr int defaultPlatform = 2;

bool ShopCatalogFilter::IsSegmentSku(const QString& productId) {
    return productId.startsWith(QLatin1String("seg"), Qt::CaseInsensitive);
}

bool ShopCatalogFilter::IsSpecialOffer(const MainUnitShopItem& item) {
    // A missing order counts as 1 and so is not special; 0 and below are.
    return item.Order.value_or(1) < 1 || IsSegmentSku(item.ProductId);
}

MainUnitShopItem ShopCatalogFilter::PickPreferredRow(const QList<MainUnitShopItem>& group,
                                                     std::optional<int> preferredPlatformId) {
    const auto isPreferred = [&](const MainUnitShopItem& row) {
        return preferredPlatformId && row.MarketPlatformId == preferredPlatformId;
    };
    const auto hasProduct = [](const MainUnitShopItem& row) { return !row.ProductId.isEmpty(); };
    const auto best = std::max_element(
        group.begin(), group.end(), [&](const MainUnitShopItem& a, const MainUnitShopItem& b) {
            // The platform weighs more than the product id: a preferred row without a product, (1,
            // 0), beats another with one, (0, 1). Without a preferred platform only the product id
            // decides.
            return std::pair(isPreferred(a), hasProduct(a)) < std::pair(isPreferred(b), hasProduct(b));
        });
    return *best; // the first of the best
}

List<MainUnitShopItem> ShopCatalogFilter::DeduplicateByShopId(const List<MainUnitShopItem>& items,
                                                              std::optional<int> preferredPlatformId) {
    QList<QList<MainUnitShopItem>> groups;
    // Holds places in `groups`, not pointers, because that list moves its elements as it grows.
    QHash<int, qsizetype> groupOf;
    for (const MainUnitShopItem& item : items) {
        const auto group = groupOf.constFind(item.Id);
        if (group != groupOf.cend()) {
            groups[*group].append(item);
        } else {
            groupOf.insert(item.Id, groups.size());
            groups.append({item});
        }
    }
    List<MainUnitShopItem> chosen = List<MainUnitShopItem>::emptyList();
    for (const auto& group : std::as_const(groups))
        chosen.append(PickPreferredRow(group, preferredPlatformId));
    const auto place = [](const MainUnitShopItem& item) {
        // False sorts before true, hence the negation that puts special offers first. A missing
        // order goes last here, though IsSpecialOffer reads it as 1.
        return std::tuple(!IsSpecialOffer(item), item.Order.value_or(std::numeric_limits<int>::max()),
                          item.Id);
    };
    std::stable_sort(chosen.begin(), chosen.end(),
                     [&](const auto& a, const auto& b) { return place(a) < place(b); });
    return chosen;
}

List<MainUnitShopItem> ShopCatalogFilter::ForActiveStore(const List<MainUnitShopItem>& items) {
    const StoreKind store = StoreChannelManager::Current().Kind();
    // For these stores the platform is only a preference; no row is dropped.
    if (store != StoreKind::Bazaar && store != StoreKind::Myket)
        return DeduplicateByShopId(items, defaultPlatform);

    const VelkManager* root = VelkManager::Instance();
    const List<MarketPlatform> platforms =
        root && root->userData ? root->userData->marketPlatform : List<MarketPlatform>();
    const auto own =
        std::find_if(platforms.begin(), platforms.end(), [store](const MarketPlatform& platform) {
            return MarketPlatformMatcher::MatchesStore(store, platform.Name, platform.Description,
                                                       platform.AddressUrl);
        });
    if (own == platforms.end()) return DeduplicateByShopId(items, std::nullopt);
    List<MainUnitShopItem> sold;
    // A row without a platform counts as the store's own. If that is 5, rows with 5 or none stay
    // and a row with 3 goes.
    for (const MainUnitShopItem& item : items)
        if (item.MarketPlatformId.value_or(own->Id) == own->Id) sold.append(item);
    return DeduplicateByShopId(sold, own->Id);
}
