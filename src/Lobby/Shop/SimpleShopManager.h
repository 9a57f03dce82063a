#pragma once

#include "Host/Frame/Routine.h"
#include "Host/Scene/SceneComponent.h"
#include "Lobby/Shop/ItemManager.h"

#include <QQmlListProperty>
#include <QQuickItem>

//! A section of the shop: the packs of one currency.
class CategoryPanel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString name MEMBER name NOTIFY itemsChanged)
    //! The main unit that its packs give.
    Q_PROPERTY(int categoryId MEMBER categoryId NOTIFY itemsChanged)
    //! Shows all packs beside the other sections, too, not just the first few.
    Q_PROPERTY(bool showAllInPreview MEMBER showAllInPreview NOTIFY itemsChanged)
    //! Pictures of its packs, without their numbers from 1, the smallest, to 6; or one for all.
    Q_PROPERTY(QString pictures MEMBER pictures NOTIFY itemsChanged)
    Q_PROPERTY(QList<ItemManager*> items READ itemList NOTIFY itemsChanged)
    //! How many of them are on the page now, from the first; 0 hides the section.
    Q_PROPERTY(int shownItems READ shownItems NOTIFY shownChanged)
    Q_PROPERTY(bool hasViewMoreButton READ hasViewMoreButton NOTIFY shownChanged)

public:
    using QObject::QObject;

    QList<ItemManager*> itemList() const { return items; }
    int shownItems() const { return m_shown; }
    bool hasViewMoreButton() const { return m_hasViewMore; }
    void show(int count, bool viewMore = false);

    QString name, pictures;
    int categoryId = 0;
    bool showAllInPreview = false;
    QList<ItemManager*> items;

signals:
    void itemsChanged();
    void shownChanged();

private:
    int m_shown = 0;
    bool m_hasViewMore = false;
};

//! The shop: special offers on top, then a section for each currency. Its tabs show everything, or one
//! section. It reads the catalogue once.
class SimpleShopManager : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQmlListProperty<CategoryPanel> categories READ categoryList CONSTANT)
    //! Where special offers are shown. Without it they come first in their sections.
    Q_PROPERTY(QQuickItem* specialOffersContainer MEMBER specialOffersContainer)
    Q_PROPERTY(QList<ItemManager*> specialOffers READ specialOfferList NOTIFY specialOffersChanged)
    Q_PROPERTY(bool showsSpecialOffers READ showsSpecialOffers NOTIFY currentTabChanged)
    //! 0 shows all sections, the others one each.
    Q_PROPERTY(int currentTab READ currentTabIndex NOTIFY currentTabChanged)
    //! Those that lead to something.
    Q_PROPERTY(QList<int> visibleTabs READ visibleTabs NOTIFY visibleTabsChanged)

public:
    static constexpr int PREVIEW_COUNT = 5;

    using SceneComponent::SceneComponent;

    Q_INVOKABLE void ShowTab(int tabIndex);
    Q_INVOKABLE void GoToCategory(int categoryId);
    CategoryPanel* GetCategoryById(int id) const;

    QList<ItemManager*> specialOfferList() const { return m_specialOffers; }
    bool showsSpecialOffers() const { return currentTab == 0 && !m_specialOffers.isEmpty(); }
    int currentTabIndex() const { return currentTab; }
    QList<int> visibleTabs() const { return m_visibleTabs; }

    QQuickItem* specialOffersContainer = nullptr;
    QList<CategoryPanel*> categories;

signals:
    void specialOffersChanged();
    void currentTabChanged();
    void visibleTabsChanged();

protected:
    void onShown() override;

private:
    QQmlListProperty<CategoryPanel> categoryList() { return {this, &categories}; }
    void TryLoadShopItems();
    host::Routine loadShopItems();
    void clear();
    void logState(const QString& when) const;
    ItemManager* makeRow(const MainUnitShopItem& item);
    //! False when the special offers have to go into the sections.
    bool BindSpecialOffers(const QList<MainUnitShopItem>& sortedItems);
    void place(const MainUnitShopItem& item);
    void ShowAllCategories();
    void ShowSingleCategory(int tabIndex);

    QList<ItemManager*> m_specialOffers;
    QList<int> m_visibleTabs;
    int currentTab = -1;
    bool itemsLoaded = false;
    host::RoutineHandle m_loading;
};
