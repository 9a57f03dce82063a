#include "Core/Records/Model/Sticker.h"

namespace Velk::Model::Sticker {

static bool isForSale(const std::optional<qint64>& price, const std::optional<quint8>& mainUnitId) {
    return price && (mainUnitId == StickerMainUnits::Coin || mainUnitId == StickerMainUnits::Gem);
}

bool StickerPackSummary::CanPurchase() const { return !owned && isForSale(price, mainUnitId); }

bool StickerPackDetail::CanPurchase() const { return active && !owned && isForSale(price, mainUnitId); }

} // namespace Velk::Model::Sticker
