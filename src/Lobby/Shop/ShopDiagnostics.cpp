/*
 * Writes the shop's catalogue to the log at two stages, before and after filtering, under a common
 * prefix. Rows that merely resemble a special offer are judged by looser signs than
 * ShopCatalogFilter uses, so that near misses show up too. Nothing here changes the catalogue.
 */
#include "Lobby/Shop/ShopDiagnostics.h"

#include "Domain/Market/ShopCatalogFilter.h"
#include "Logging/VelkLog.h"

using namespace Qt::StringLiterals;

static constexpr int FirstRows = 8;

// One sign is enough. A missing order counts as 2 and so isn't a sign by itself, while an order of
// 1 or less is.
static bool looksSpecial(const MainUnitShopItem& item) {
    return ShopCatalogFilter::IsSegmentSku(item.ProductId) ||
           item.ProductId.contains(u"seg"_s, Qt::CaseInsensitive) ||
           item.Name.contains(u"SEG"_s, Qt::CaseInsensitive) || item.Order.value_or(2) < 2;
}

static qsizetype specialCount(const QList<MainUnitShopItem>& catalog) {
    return std::count_if(catalog.begin(), catalog.end(), &ShopCatalogFilter::IsSpecialOffer);
}

void ShopDiagnostics::warn(const QString& text) { VelkLog::Warning(u"[ShopSpecial] "_s + text); }

QString ShopDiagnostics::describe(const MainUnitShopItem& item) {
    return u"id=%1 name='%2' order=%3 productId='%4'"_s.arg(
        QString::number(item.Id), item.Name, item.Order ? QString::number(*item.Order) : QString(),
        item.ProductId);
}

void ShopDiagnostics::logRaw(const QList<MainUnitShopItem>& catalog) {
    warn(u"RAW catalog count=%1"_s.arg(catalog.size()));
    QMap<int, int> times;
    for (int i = 0; i < catalog.size(); ++i) {
        // A new id starts at 0, so ids 4, 7, 4 end as two for 4 and one for 7, and only 4 is
        // reported below.
        ++times[catalog[i].Id];
        if (looksSpecial(catalog[i])) warn(u"RAW[%1] "_s.arg(i) + describe(catalog[i]));
    }
    warn(u"RAW specialCount=%1"_s.arg(specialCount(catalog)));
    for (const auto& [id, count] : times.asKeyValueRange())
        if (count > 1)
            warn(
                u"RAW duplicate Id=%1 appears %2 times (ForActiveStore keeps ONE row per Id — extras are dropped)"_s
                    .arg(id)
                    .arg(count));
}

void ShopDiagnostics::logSorted(const QList<MainUnitShopItem>& catalog) {
    // Rows 0 to 7 are logged whatever they are, later ones only if they are special offers.
    for (int i = 0; i < catalog.size(); ++i)
        if (i < FirstRows || ShopCatalogFilter::IsSpecialOffer(catalog[i]))
            warn(u"catalog[%1] "_s.arg(i) + describe(catalog[i]));
    warn(u"specialCount=%1"_s.arg(specialCount(catalog)));
}

// Expects a row that the filter has already refused as a special offer; it doesn't check that
// again, and the reason it logs takes it for granted.
void ShopDiagnostics::logLookAlike(const MainUnitShopItem& item) {
    if (!looksSpecial(item)) return;
    warn(u"NOT special (filtered out of stack) "_s + describe(item) + u" reason="_s +
         (item.Order ? u"order=%1 (>0) and productId not seg*"_s.arg(*item.Order)
                     : u"order=null and productId not seg*"_s));
}
