#pragma once

#include "Core/Records/UserData.h"

//! The rules over the shop's catalogue, in which an item has a row for each market that sells it.
struct ShopCatalogFilter {
    //! What this build's market sells: one row for each item, in the order of display.
    static List<MainUnitShopItem> ForActiveStore(const List<MainUnitShopItem>& items);
    //! One row for each item, that of the preferred market if there is one: special offers first, then by
    //! order.
    static List<MainUnitShopItem> DeduplicateByShopId(const List<MainUnitShopItem>& items,
                                                      std::optional<int> preferredPlatformId);
    //! The row that stands for an item. `group` is not empty.
    static MainUnitShopItem PickPreferredRow(const QList<MainUnitShopItem>& group,
                                             std::optional<int> preferredPlatformId);
    static bool IsSpecialOffer(const MainUnitShopItem& item);
    //! Products that are offered to some players only.
    static bool IsSegmentSku(const QString& productId);
};
