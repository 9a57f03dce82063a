#pragma once

#include "Core/Records/Shop.h"

//! What the log tells of the shop's catalogue, for who wonders why an offer is missing.
namespace ShopDiagnostics {

void warn(const QString& text);
//! "id=4 name='...' order=0 productId='...'"
QString describe(const MainUnitShopItem& item);
//! As the server sent it: what is or looks special, and ids that are there twice.
void logRaw(const QList<MainUnitShopItem>& catalog);
//! As the page takes it: the special offers and the first rows.
void logSorted(const QList<MainUnitShopItem>& catalog);
//! Tells why a row that looks like a special offer is none.
void logLookAlike(const MainUnitShopItem& item);

} // namespace ShopDiagnostics
