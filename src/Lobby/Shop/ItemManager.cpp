/*
 * Turns one catalogue record into the texts, picture and ribbon of a shop card. The record is
 * stored first, since the amount label asks it whether the pack is a special offer; the derived
 * values are then announced together by one signal. The shop calls setTemplateImage() afterwards,
 * which yields to a picture that the pack brought itself.
 */
#include "Lobby/Shop/ItemManager.h"

#include "Core/Records/Helper.h"
#include "Domain/Market/ShopCatalogFilter.h"
#include "Domain/Market/StoreLog.h"
#include "Host/Frame/DeviceTime.h"
#include "Host/Frame/FrameLoop.h"

#include <QFile>

using namespace Qt::StringLiterals;

bool ItemManager::isSpecialOffer() const { return ShopCatalogFilter::IsSpecialOffer(boundShopItem); }

void ItemManager::setData(const MainUnitShopItem& shopItem) {
    boundShopItem = shopItem;
    StoreLog::Info(u"Shop row bound: id=%1, name='%2', productId='%3', marketPlatformId=%4"_s.arg(
        QString::number(shopItem.Id), shopItem.Name, shopItem.ProductId,
        shopItem.MarketPlatformId ? QString::number(*shopItem.MarketPlatformId) : QString()));
    ApplyAmountLabel(shopItem);
    m_price = Helper::FormatNumber(shopItem.CurrencyPrice) + u" تومان "_s;
    const QString icon = u"ShopIcons/"_s + shopItem.ProductId;
    // Looks for the file with its ending but keeps the name without it. With no such file the
    // picture is left for setTemplateImage() to fill.
    if (QFile::exists(u":/assets/%1.svg"_s.arg(icon))) m_image = icon;
    m_hasRibbon = ShouldShowDiscountRibbon(shopItem);
    // A ribbon can stay without text, as when only a label image marks the discount. A discount of
    // 20 gives "20%".
    if (m_hasRibbon && shopItem.Discount.value_or(0) > 0) m_discount = u"%1%"_s.arg(*shopItem.Discount);
    emit changed();
}

void ItemManager::setTemplateImage(const QString& picture) {
    if (m_image.startsWith(u"ShopIcons/"_s)) return;
    m_image = picture;
    emit changed();
}

// For an offer named "500 + 50" the base becomes "500 " and the coloured part "+ 50". Names are
// escaped because the result is markup. All parts go into one arg() call, so a percent sign in a
// name can't be taken for a placeholder.
void ItemManager::ApplyAmountLabel(const MainUnitShopItem& item) {
    const auto plus = item.Name.indexOf(u'+');
    if (plus < 0 || !isSpecialOffer()) {
        m_amount = item.Name.toHtmlEscaped();
        return;
    }
    QString base = item.Name.left(plus);
    while (!base.isEmpty() && base.back().isSpace())
        base.chop(1);
    if (!base.isEmpty()) base += u' ';
    // Both numbers in one line from left to right, whatever stands around them
    m_amount = u"\u202A%1<font color=\"%2\">%3</font>\u202C"_s.arg(
        base.toHtmlEscaped(), specialOfferBonusColor.name().toUpper(),
        item.Name.mid(plus).trimmed().toHtmlEscaped());
}

bool ItemManager::ShouldShowDiscountRibbon(const MainUnitShopItem& item) {
    if (ShopCatalogFilter::IsSpecialOffer(item)) return true;
    const bool isReduced = item.Discount.value_or(0) > 0 || !item.DiscountLabelImage.isEmpty();
    return isReduced && IsDiscountWindowOpen(item);
}

// A missing start or end leaves the window open on that side, so a discount without dates always
// counts as running.
bool ItemManager::IsDiscountWindowOpen(const MainUnitShopItem& item) {
    const DateTime now = host::deviceNow();
    return !(item.DiscountStartDateTime && now < item.DiscountStartDateTime->toUtc()) &&
           !(item.DiscountEndDateTime && now > item.DiscountEndDateTime->toUtc());
}
