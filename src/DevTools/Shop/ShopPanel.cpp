/*
 * Fills the coin shop's fixed number of slots each time the page is shown. The store's items are
 * filtered, sorted and cut to the slots, then the signal makes the view read elements(), which
 * turns them into display texts. The page's tutorial starts last.
 */
#include "DevTools/Shop/ShopPanel.h"

#include "Core/App/VelkManager.h"
#include "Domain/Market/ShopCatalogFilter.h"
#include "Logging/VelkLog.h"
#include "UI/Pages/InSight.h"

#include <limits>

using namespace Qt::StringLiterals;

static constexpr int coin = 1;

void ShopPanel::onShown() {
    m_bound = ShopCatalogFilter::ForActiveStore(VelkManager::Instance()->userData->mainUnitShopItem);
    m_bound.removeIf([](const MainUnitShopItem& item) { return item.IdMainUnit != coin; });
    // Special offers have no place of their own here
    const auto order = [](const MainUnitShopItem& item) {
        // An item without an Order sorts last, and the Id settles ties. Orders 2, none and 1 come
        // out as 1, 2, none.
        return std::pair(item.Order.value_or(std::numeric_limits<int>::max()), item.Id);
    };
    std::stable_sort(m_bound.begin(), m_bound.end(),
                     [&](const auto& a, const auto& b) { return order(a) < order(b); });
    const auto count = int(m_bound.size());
    if (count > slotCount) {
        VelkLog::Warning(u"ShopPanel: %1 coin items but only %2 UI slots; dropping %3 (highest Order). "
                         "Segment/personalized offers with low Order still bind; add slots or use "
                         "SimpleShopManager."_s.arg(count)
                             .arg(slotCount)
                             .arg(count - slotCount));
        // Relies on the sorting above, so that the items cut off are those at the end of the
        // order.
        m_bound.resize(slotCount);
    } else if (count < slotCount) {
        VelkLog::Warning(
            u"ShopPanel: not enough coin items (%1) for UI slots (%2)."_s.arg(count).arg(slotCount));
    }
    emit changed();
    startRoutine(pageTutorial(object(), u"shop"_s, 1));
}

QVariantList ShopPanel::elements() const {
    // A missing value becomes an empty text. An amount of 100 reads "100 Coin" and a price of 5000
    // reads " 5000T", with a leading space.
    const auto text = [](const auto& value) { return value ? QString::number(*value) : QString(); };
    QVariantList elements;
    for (const MainUnitShopItem& item : m_bound)
        elements.append(QVariantMap{{u"amount"_s, text(item.Amount) + u" Coin"_s},
                                    {u"price"_s, u' ' + text(item.CurrencyPrice) + u'T'}});
    return elements;
}
