/*
 * Builds the shop's page from the catalogue in the user data and decides how much of each section
 * is visible. Loading runs as a routine: it clears old rows, filters the catalogue, puts special
 * offers into their own box or into the sections, gives out pictures section by section and
 * finally opens the first tab. Tabs count from 1 for the sections, with 0 for all of them, so a
 * section's place in the list is always one less than its tab. The manager owns the rows; the
 * lists of sections and offers only refer to them.
 */
#include "Lobby/Shop/SimpleShopManager.h"

#include "Core/App/VelkManager.h"
#include "Domain/Market/ShopCatalogFilter.h"
#include "Lobby/Shop/ShopDiagnostics.h"
#include "Logging/VelkLog.h"
#include "UI/Pages/InSight.h"

using namespace Qt::StringLiterals;

static constexpr int pictureCount = 6;

void CategoryPanel::show(int count, bool viewMore) {
    m_shown = count;
    m_hasViewMore = viewMore;
    emit shownChanged();
}

void SimpleShopManager::onShown() {
    TryLoadShopItems();
    startRoutine(pageTutorial(object(), u"shop"_s, 1));
}

// Loading

void SimpleShopManager::TryLoadShopItems() {
    const VelkManager* root = VelkManager::Instance();
    // An empty catalogue isn't an error here: nothing is marked as loaded, so the next showing
    // tries again.
    if (itemsLoaded || !root || !root->userData || root->userData->mainUnitShopItem.isEmpty()) return;
    m_loading = startRoutine([this] { return loadShopItems(); });
}

//! Hidden meanwhile, it begins anew the next time.
host::Routine SimpleShopManager::loadShopItems() {
    // A run that was broken off may have left rows behind, which would otherwise appear twice.
    clear();
    const List<MainUnitShopItem> catalog = VelkManager::Instance()->userData->mainUnitShopItem;
    ShopDiagnostics::logRaw(catalog);
    const QList<MainUnitShopItem> rows = ShopCatalogFilter::ForActiveStore(catalog);
    if (rows.isEmpty()) {
        VelkLog::Warning("Shop items is null or empty!");
        co_return;
    }
    logState(u"diagnostics"_s);
    ShopDiagnostics::logSorted(rows);
    // Decides where offers go before any row is placed: with a box of their own they are left out
    // of the sections below.
    const bool useDedicatedBox = BindSpecialOffers(rows);
    logState(u"after binding"_s);
    for (const MainUnitShopItem& row : rows)
        if (!useDedicatedBox || !ShopCatalogFilter::IsSpecialOffer(row)) place(row);

    // The cards of a section are made in a frame of their own
    for (CategoryPanel* category : std::as_const(categories)) {
        int size = 0;
        for (ItemManager* row : std::as_const(category->items)) {
            const bool isOffer = row->isSpecialOffer();
            const bool isNumbered = category->pictures.startsWith(u"packs/"_s);
            // Only ordinary packs advance the number, as the other branches don't evaluate it. In
            // a section of eight they get pictures 1 to 6, then 6 twice more. A pack with its own
            // icon still uses up its number.
            row->setTemplateImage(isOffer ? u"parts/chest"_s
                                  : isNumbered
                                      ? category->pictures + QString::number(std::min(++size, pictureCount))
                                      : category->pictures);
        }
        emit category->itemsChanged();
        co_await host::nextFrame();
    }

    m_visibleTabs = {0};
    // Empty sections get no tab: with packs in the first and third of three, the visible tabs are
    // 0, 1 and 3.
    for (int i = 0; i < categories.size(); ++i)
        if (!categories[i]->items.isEmpty()) m_visibleTabs.append(i + 1);
    emit visibleTabsChanged();
    // Set only at the end, so a run that stopped at a frame change doesn't pass for a finished
    // one.
    itemsLoaded = true;
    // Needs the rows in place, since it counts them for each section. It also announces
    // showsSpecialOffers, which has no signal of its own. The initial tab of -1 keeps this first
    // call from being taken for no change.
    ShowTab(0);
    logState(u"after the first tab"_s);
}

void SimpleShopManager::logState(const QString& when) const {
    QStringList names;
    for (const CategoryPanel* category : categories)
        names.append(category->name);
    ShopDiagnostics::warn(u"=== %1 === container=%2 categories=[%3] offers=%4 tab=%5"_s.arg(
        when, specialOffersContainer ? u"set"_s : u"null"_s, names.join(u", "_s),
        QString::number(m_specialOffers.size()), QString::number(currentTab)));
}

//! Cards go with the next events; until then they still need their rows.
void SimpleShopManager::clear() {
    const auto remove = [](const QList<ItemManager*>& rows) {
        for (ItemManager* row : rows)
            row->deleteLater();
    };
    // The emptied list is announced before its rows are given up for deletion, so that whoever
    // reads it again no longer finds them.
    const auto offers = std::exchange(m_specialOffers, {});
    emit specialOffersChanged();
    remove(offers);
    for (CategoryPanel* category : std::as_const(categories)) {
        const auto rows = std::exchange(category->items, {});
        emit category->itemsChanged();
        remove(rows);
    }
}

// The manager as parent deletes rows that clear() hasn't removed before.
ItemManager* SimpleShopManager::makeRow(const MainUnitShopItem& item) {
    auto* row = new ItemManager(this);
    row->setData(item);
    return row;
}

// Appends in the order given and counts on clear() having emptied the list. A look-alike is only
// logged here; it still reaches its section through place().
bool SimpleShopManager::BindSpecialOffers(const QList<MainUnitShopItem>& sortedItems) {
    if (!specialOffersContainer) {
        VelkLog::Warning(
            "[ShopSpecial] BindSpecialOffers: no template (specialOfferItemPrefab / specialOfferBox) "
            "→ specials fall back into grids");
        return false;
    }
    for (const MainUnitShopItem& item : sortedItems) {
        if (!ShopCatalogFilter::IsSpecialOffer(item)) {
            ShopDiagnostics::logLookAlike(item);
            continue;
        }
        m_specialOffers.append(makeRow(item));
        m_specialOffers.last()->setTemplateImage(u"parts/chest"_s);
    }
    emit specialOffersChanged();
    return true;
}

// A pack without a main unit, or with one that no section has, is logged and left out of the page;
// the remaining rows go on. Ordinary packs keep the catalogue's order.
void SimpleShopManager::place(const MainUnitShopItem& item) {
    const auto skip = [&item](const QString& reason) {
        VelkLog::Warning(u"[SimpleShopManager] skip shop item id=%1 name='%2': "_s.arg(
                             QString::number(item.Id), item.Name) +
                         reason);
    };
    if (!item.IdMainUnit) return skip(u"IdMainUnit is null (no MainUnit reward / shopItems.idMainUnit)."_s);
    CategoryPanel* category = GetCategoryById(*item.IdMainUnit);
    if (!category)
        return skip(
            u"no category for IdMainUnit=%1 (Inspector CategoryPanel.categoryId must match MainUnit id, "
            "e.g. gem=2)."_s.arg(*item.IdMainUnit));
    if (!ShopCatalogFilter::IsSpecialOffer(item)) return category->items.append(makeRow(item));
    ShopDiagnostics::warn(
        u"FALLBACK into grid '%1' (categoryId=%2) %3 — special offer root/template was null at bind time"_s
            .arg(category->name, QString::number(category->categoryId), ShopDiagnostics::describe(item)));
    category->items.prepend(makeRow(item)); // each offer goes before the last one
}

// If two sections share an id, the first one gets all the packs.
CategoryPanel* SimpleShopManager::GetCategoryById(int id) const {
    for (CategoryPanel* category : categories)
        if (category->categoryId == id) return category;
    return nullptr;
}

// Tabs

void SimpleShopManager::GoToCategory(int categoryId) {
    // An unknown id leaves the current tab as it is. The third section, at index 2, opens tab 3.
    if (CategoryPanel* category = GetCategoryById(categoryId)) ShowTab(int(categories.indexOf(category)) + 1);
}

void SimpleShopManager::ShowTab(int tabIndex) {
    if (tabIndex == currentTab) return;
    currentTab = tabIndex;
    if (tabIndex == 0)
        ShowAllCategories();
    else
        ShowSingleCategory(tabIndex);
    emit currentTabChanged();
}

void SimpleShopManager::ShowAllCategories() {
    for (CategoryPanel* category : std::as_const(categories)) {
        const int count = int(category->items.size());
        // With a preview of 5, a later section of 8 packs shows 5 and the button for more, while
        // one of exactly 5 shows them all without it. The first section is never cut.
        const bool isWhole =
            category == categories.first() || category->showAllInPreview || count <= PREVIEW_COUNT;
        category->show(isWhole ? count : PREVIEW_COUNT, !isWhole);
    }
}

void SimpleShopManager::ShowSingleCategory(int tabIndex) {
    // Tab 2 shows all of the section at index 1; the others get 0 and disappear, and none has the
    // button for more.
    for (int i = 0; i < categories.size(); ++i)
        categories[i]->show(i == tabIndex - 1 ? int(categories[i]->items.size()) : 0);
}
