#pragma once

#include "Core/Records/Field.h"
#include "Core/Records/Model/HttpUrl.h"

namespace Velk::Model::Profile {

namespace ProfilePictureMainUnits {
inline constexpr quint8 Coin = 1;
inline constexpr quint8 Gem = 2;
} // namespace ProfilePictureMainUnits

namespace ProfilePictureErrorCodes {
inline constexpr int UpdateFailed = 1400;
inline constexpr int NotOwned = 1403;
inline constexpr int UsernameTaken = 1411;
inline constexpr int UnknownOrInactive = 1413;
inline constexpr int AlreadyBought = 1804;
inline constexpr int MissingShopItemId = 1811;
inline constexpr int ShopItemMissing = 1812;
inline constexpr int InvalidPrice = 1813;
inline constexpr int InsufficientFunds = 1814;
inline constexpr quint8 PurchaseStateSuccess = 2; //!< the state of a purchase that went through
} // namespace ProfilePictureErrorCodes

namespace ProfilePictureUrl {
using Velk::Model::IsHttpUrl;
}

struct ProfilePictureItem {
    Q_GADGET
    FIELD(int, id) = 0;
    FIELD(QString, name);
    FIELD(QString, description);
    FIELD(QString, imageUrl);
    FIELD(int, displayOrder) = 0;
    FIELD(bool, inMarket) = false; //!< for sale
    FIELD(bool, owned) = false;
    FIELD(std::optional<int>, contentShopItemId); //!< the shop row to buy it with
    FIELD(std::optional<quint8>, mainUnitId);     //!< unit of the price
    FIELD(std::optional<qint64>, basePrice);

    Q_PROPERTY(bool CanPurchase READ CanPurchase)
    Q_PROPERTY(bool CanEquip READ CanEquip)
    Q_PROPERTY(bool HasImageUrl READ HasImageUrl)
    bool CanPurchase() const {
        return inMarket && !owned && contentShopItemId > 0 && mainUnitId > 0 && basePrice;
    }
    bool CanEquip() const { return owned; }
    bool HasImageUrl() const { return IsHttpUrl(imageUrl); }
    //! Whether a user with this avatar wears the picture.
    bool IsEquipped(const QString& currentAvatar) const;
};

namespace ProfilePictureSort {
//! Cheapest first, then the order of the server. Negative, 0 or positive, as `a` comes before or after `b`.
int Compare(const ProfilePictureItem& a, const ProfilePictureItem& b);
void Apply(QList<ProfilePictureItem>& items);
} // namespace ProfilePictureSort

} // namespace Velk::Model::Profile
