#pragma once

#include "Core/Records/Field.h"
#include "Core/Records/Model/HttpUrl.h"

namespace Velk::Model::Sticker {

namespace StickerMode {
inline constexpr QLatin1StringView Normal("normal");
inline constexpr QLatin1StringView Game("game");
} // namespace StickerMode

namespace StickerUsage {
inline constexpr QLatin1StringView Normal("normal");
inline constexpr QLatin1StringView Game("game");
inline constexpr QLatin1StringView Both("both");
} // namespace StickerUsage

namespace StickerMainUnits {
inline constexpr quint8 Coin = 1;
inline constexpr quint8 Gem = 2;
} // namespace StickerMainUnits

namespace StickerLimits {
inline constexpr int MaxRecents = 20;
inline constexpr int MaxFavoriteIds = 30;
inline constexpr int MaxUsableFavorites = 6;
inline constexpr int MaxSendsPer10Seconds = 20;
} // namespace StickerLimits

namespace StickerErrorCodes {
inline constexpr int NotFound = 2501;
inline constexpr int FreePack = 2502;
inline constexpr int InactivePack = 2503;
inline constexpr int InsufficientBalance = 2504;
inline constexpr int FavoritesInvalid = 2505;
inline constexpr int StickerUnavailable = 2506;
inline constexpr int InvalidRequest = 2507;
inline constexpr int RateLimited = 2508;
inline constexpr int WrongMode = 2509;
inline constexpr int PriceChanged = 2510;
inline constexpr int CategoryNotFound = 2511;
} // namespace StickerErrorCodes

namespace StickerUrls {
using Velk::Model::IsHttpUrl;
}

namespace StickerCategoryIcons {
//! Whether the icon is a picture to load rather than one that the app has.
inline bool IsImageIcon(const QString& icon) {
    return icon.startsWith(QLatin1String("https"), Qt::CaseInsensitive) ||
           icon.startsWith(QLatin1String("staticimage"), Qt::CaseInsensitive);
}
} // namespace StickerCategoryIcons

struct StickerCategory {
    Q_GADGET
    FIELD(int, id) = 0;
    FIELD(QString, name);
    FIELD(QString, icon);
    FIELD(int, displayOrder) = 0;
    FIELD(int, stickerCount) = 0;
};

struct StickerPackSummary {
    Q_GADGET
    FIELD(int, id) = 0;
    FIELD(QString, name);
    FIELD(QString, imageUrl);
    FIELD(int, displayOrder) = 0;
    FIELD(bool, owned) = false;
    FIELD(std::optional<qint64>, price);
    FIELD(std::optional<quint8>, mainUnitId); //!< unit of the price
    FIELD(int, stickerCount) = 0;

    //! A pack with a price of 0 is not free: it must still be bought.
    FIELD_DERIVED(bool, IsFree) { return !price; }
    FIELD_DERIVED(bool, CanPurchase);
    FIELD_DERIVED(bool, HasImageUrl) { return IsHttpUrl(imageUrl); }
};

struct StickerCard {
    Q_GADGET
    FIELD(int, id) = 0;
    FIELD(int, stickerPackId) = 0;
    FIELD(std::optional<int>, categoryId);
    FIELD(QString, imageUrl);
    FIELD(int, displayOrder) = 0;
    FIELD(List<QString>, emojis);
    FIELD(QString, usage); //!< StickerUsage
    FIELD(bool, active) = false;
    FIELD(bool, usable) = false;

    FIELD_DERIVED(bool, HasImageUrl) { return IsHttpUrl(imageUrl); }
    FIELD_DERIVED(bool, HasCategory) { return categoryId > 0; }
};

struct StickerPackDetail {
    Q_GADGET
    FIELD(int, id) = 0;
    FIELD(QString, name);
    FIELD(QString, imageUrl);
    FIELD(int, displayOrder) = 0;
    FIELD(bool, active) = false;
    FIELD(bool, owned) = false;
    FIELD(std::optional<qint64>, price);
    FIELD(std::optional<quint8>, mainUnitId); //!< unit of the price
    FIELD(List<StickerCard>, stickers);

    FIELD_DERIVED(bool, IsFree) { return !price; }
    FIELD_DERIVED(bool, CanPurchase);
    FIELD_DERIVED(bool, HasImageUrl) { return IsHttpUrl(imageUrl); }
};

struct StickerInfo {
    Q_GADGET
    FIELD(int, id) = 0;
    FIELD(int, stickerPackId) = 0;
    FIELD(std::optional<int>, categoryId);
    FIELD(QString, packName);
    FIELD(QString, imageUrl);
    FIELD(List<QString>, emojis);
    FIELD(QString, usage); //!< StickerUsage
    FIELD(bool, active) = false;
    FIELD(bool, owned) = false;
    FIELD(bool, usable) = false;

    FIELD_DERIVED(bool, HasImageUrl) { return IsHttpUrl(imageUrl); }
    FIELD_DERIVED(bool, HasCategory) { return categoryId > 0; }
};

//! Names the price that the user saw, so that a changed one is refused.
struct StickerPackPurchaseRequest {
    Q_GADGET
    FIELD(std::optional<qint64>, expectedPrice);
    FIELD(std::optional<quint8>, expectedMainUnitId);
};

struct StickerPackPurchaseResult {
    Q_GADGET
    FIELD(int, packId) = 0;
    FIELD(bool, alreadyOwned) = false;
    FIELD(std::optional<qint64>, pricePaid);
    FIELD(std::optional<quint8>, mainUnitId);
};

struct StickerFavoritesReplaceRequest {
    Q_GADGET
    FIELD(QString, mode); //!< StickerMode
    FIELD(List<int>, stickerIds);
};

struct SendStickerMessageRequest {
    Q_GADGET
    FIELD(int, typeId) = 0; //!< Velk::Model::Social::MessageTypes
    FIELD(std::optional<int>, stickerId);
    FIELD(QString, body);
    FIELD(std::optional<qint64>, replyToMessageId);
};

//! The sticker of a message.
struct StickerMessagePayload {
    Q_GADGET
    FIELD(int, v) = 0;
    FIELD(int, stickerId) = 0;
    FIELD(int, stickerPackId) = 0;
    FIELD(QString, imageUrl);
};

} // namespace Velk::Model::Sticker
