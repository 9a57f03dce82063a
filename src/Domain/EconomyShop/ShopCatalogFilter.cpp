#include "Domain/EconomyShop/ShopCatalogFilter.h"

#include "Core/App/VelkManager.h"
#include "Domain/Market/StoreChannel.h"

#include <algorithm>
#include <limits>
#include <tuple>

//! Whose rows go first where the build is for no market that the catalogue knows.
static constexpr int UsualPlatform = 2;

bool ShopCatalogFilter::IsSegmentSku(const QString& productId) {
    return productId.startsWith(QLatin1String("seg"), Qt::CaseInsensitive);
}

bool ShopCatalogFilter::IsSpecialOffer(const MainUnitShopItem& item) {
    return (item.Order && *item.Order < 1) || IsSegmentSku(item.ProductId);
}

List<MainUnitShopItem> ShopCatalogFilter::ForActiveStore(const List<MainUnitShopItem>& items) {
    const StoreKind store = StoreKindResolver::Current();
    if (store != StoreKind::Bazaar && store != StoreKind::Myket)
        return DeduplicateByShopId(items, UsualPlatform);
    const VelkManager* root = VelkManager::Instance();
    const auto platforms = root && root->userData ? root->userData->marketPlatform : List<MarketPlatform>();
    const auto own = std::find_if(platforms.begin(), platforms.end(), [&](const MarketPlatform& platform) {
        return MarketPlatformMatcher::MatchesStore(store, platform.Name, platform.Description,
                                                   platform.AddressUrl);
    });
    if (own == platforms.end()) return DeduplicateByShopId(items, std::nullopt);
    List<MainUnitShopItem> sold = List<MainUnitShopItem>::emptyList();
    std::copy_if(items.begin(), items.end(), std::back_inserter(sold), [&](const MainUnitShopItem& item) {
        return !item.MarketPlatformId || item.MarketPlatformId == own->Id;
    });
    return DeduplicateByShopId(sold, own->Id);
}

List<MainUnitShopItem> ShopCatalogFilter::DeduplicateByShopId(const List<MainUnitShopItem>& items,
                                                              std::optional<int> preferredPlatformId) {
    QList<QList<MainUnitShopItem>> groups;
    for (const MainUnitShopItem& item : items) {
        const auto group = std::find_if(groups.begin(), groups.end(),
                                        [&](const auto& rows) { return rows.first().Id == item.Id; });
        if (group == groups.end())
            groups.append({item});
        else
            group->append(item);
    }
    List<MainUnitShopItem> chosen = List<MainUnitShopItem>::emptyList();
    for (const auto& group : std::as_const(groups))
        chosen.append(PickPreferredRow(group, preferredPlatformId));
    const auto place = [](const MainUnitShopItem& item) {
        return std::tuple(IsSpecialOffer(item) ? 0 : 1, item.Order.value_or(std::numeric_limits<int>::max()),
                          item.Id);
    };
    std::stable_sort(chosen.begin(), chosen.end(),
                     [&](const auto& a, const auto& b) { return place(a) < place(b); });
    return chosen;
}

MainUnitShopItem ShopCatalogFilter::PickPreferredRow(const QList<MainUnitShopItem>& group,
                                                     std::optional<int> preferredPlatformId) {
    const auto first = [&](const auto& fits) -> const MainUnitShopItem* {
        const auto found = std::find_if(group.begin(), group.end(), fits);
        return found == group.end() ? nullptr : &*found;
    };
    const auto isPreferred = [&](const MainUnitShopItem& item) {
        return preferredPlatformId && item.MarketPlatformId == preferredPlatformId;
    };
    const auto hasProduct = [](const MainUnitShopItem& item) { return !item.ProductId.isEmpty(); };
    const MainUnitShopItem* row =
        first([&](const MainUnitShopItem& item) { return isPreferred(item) && hasProduct(item); });
    if (!row) row = first(isPreferred);
    if (!row) row = first(hasProduct);
    return row ? *row : group.first();
}
