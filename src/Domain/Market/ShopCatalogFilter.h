#pragma once

#include "Core/Records/List.h"
#include "Core/Records/Shop.h"

//! Which packs of the catalogue this build shows, and in what order. The server sends a row for each market
//! that sells a pack.
struct ShopCatalogFilter {
    //! The rows of the build's market, one for each pack, in display order.
    static List<MainUnitShopItem> ForActiveStore(const List<MainUnitShopItem>& items);
    //! One row for each pack, in display order: special offers, then by `Order` and `Id`.
    static List<MainUnitShopItem> DeduplicateByShopId(const List<MainUnitShopItem>& items,
                                                      std::optional<int> preferredPlatformId);
    //! Of rows with one id; there has to be one.
    static MainUnitShopItem PickPreferredRow(const QList<MainUnitShopItem>& group,
                                             std::optional<int> preferredPlatformId);
    static bool IsSpecialOffer(const MainUnitShopItem& item);
    //! Segment offers are made for some users only.
    static bool IsSegmentSku(const QString& productId);
};
