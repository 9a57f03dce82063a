#include "DevTools/Shop/ShopPanel.h"
#include "Domain/Market/ShopCatalogFilter.h"
#include "Domain/Market/StoreChannel.h"
#include "Lobby/Menu/MainMenuPanel.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "Lobby/Shop/SimpleShopManager.h"

namespace {

using Rows = List<MainUnitShopItem>;

QStringList told(const Rows& rows) {
    QStringList names;
    for (const MainUnitShopItem& row : rows)
        names << QString("%1%2").arg(row.Id).arg(row.Name);
    return names;
}

TEST(ShopCatalog, OneRowForEachPackInOrder) {
    const Rows rows = {{.Id = 9, .Name = "last"},
                       {.Id = 4, .Name = "b", .Order = 2},
                       {.Id = 3, .Name = "a", .Order = 2},
                       {.Id = 8, .Name = "own", .Order = 7, .ProductId = "SeGment"},
                       {.Id = 7, .Name = "offer", .Order = 0},
                       {.Id = 6, .Name = "plain", .Order = 1, .ProductId = "coin_seg"},
                       {.Id = 5, .Name = "without", .Order = 3, .MarketPlatformId = 2},
                       {.Id = 5, .Name = "first", .Order = 3, .MarketPlatformId = 1, .ProductId = "x"},
                       {.Id = 5, .Name = "second", .Order = 3, .MarketPlatformId = 2, .ProductId = "y"}};
    const QStringList before{"7offer", "8own", "6plain", "3a", "4b"};
    EXPECT_EQ(told(ShopCatalogFilter::DeduplicateByShopId(rows, 2)),
              before + QStringList({"5second", "9last"}));
    EXPECT_EQ(told(ShopCatalogFilter::DeduplicateByShopId(rows, {})),
              before + QStringList({"5first", "9last"}));
    EXPECT_TRUE(ShopCatalogFilter::ForActiveStore({}).isEmpty());
}

class ShopTest : public LobbyTest {
protected:
    void SetUp() override {
        start();
        ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
        shop = host::Scenes::instance()->find<SimpleShopManager>(true);
        ASSERT_TRUE(shop);
    }
    void TearDown() override { StoreChannelManager::use(nullptr); }
    void open() {
        panel<MainMenuPanel>(PanelType::PanelMainMenu20)->OpenShopTab();
        ASSERT_TRUE(user().waitFor([this] { return shop->currentTabIndex() == 0; }, 3));
        user().wait(0.5);
    }
    //! For each section how many packs it shows, and whether there are more.
    QStringList sections() {
        QStringList shown;
        for (const CategoryPanel* category : std::as_const(shop->categories))
            shown << QString::number(category->shownItems()) + (category->hasViewMoreButton() ? "+" : "");
        return shown;
    }

    SimpleShopManager* shop = nullptr;
};

TEST_F(ShopTest, ByItsTabs) {
    open();
    shot("12-shop");
    EXPECT_EQ(sections(), QStringList({"6", "5+", "3"}));
    EXPECT_TRUE(shop->showsSpecialOffers());
    EXPECT_TRUE(sees("پیشنهاد ویژه"));
    const QQuickItem* currency = user().find("offerCurrency");
    EXPECT_TRUE(currency && currency->property("source") == "currency/coin");

    // As the button below the first five does
    shop->GoToCategory(2);
    EXPECT_EQ(sections(), QStringList({"0", "6", "0"}));
    EXPECT_FALSE(shop->showsSpecialOffers());
    user().wait(0.5);
    shot("12-shop-gems");
    ASSERT_TRUE(tap("بلیت"));
    EXPECT_EQ(sections(), QStringList({"0", "0", "3"}));
    const auto widthOf = [this](const char* tab) {
        const QQuickItem* item = user().find(QStringLiteral("shopTabs/") + tab);
        return item ? item->mapRectToScene(item->boundingRect()).width() : 0;
    };
    EXPECT_TRUE(user().waitFor([&] {
        return qFuzzyCompare(widthOf("segment3") / widthOf("segment2"), 1.15);
    })) << "the chosen tab grows, and the one before shrinks back";
    user().wait(0.5);
    shot("12-shop-tickets");
    ASSERT_TRUE(tap("همه"));
    EXPECT_EQ(sections(), QStringList({"6", "5+", "3"}));
    EXPECT_TRUE(shop->showsSpecialOffers());
}

TEST_F(ShopTest, ClosedWhileItLoadsItIsWholeTheNextTime) {
    auto* menu = panel<MainMenuPanel>(PanelType::PanelMainMenu20);
    Rows& catalogue = root().userData->mainUnitShopItem;
    const Rows all = std::exchange(catalogue, {});
    host::SceneObject* page = shop->object();
    menu->OpenShopTab();
    user().wait(0.5);
    EXPECT_EQ(shop->currentTabIndex(), -1) << "nothing to sell yet";

    catalogue = all;
    page->setActive(false);
    page->setActive(true);
    page->setActive(false); // the first frame of loading is not over
    EXPECT_EQ(shop->currentTabIndex(), -1);
    page->setActive(true);
    ASSERT_TRUE(user().waitFor([this] { return shop->currentTabIndex() == 0; }, 3));
    EXPECT_EQ(sections(), QStringList({"6", "5+", "3"}));
    EXPECT_EQ(shop->specialOfferList().size(), 1);
}

TEST_F(ShopTest, OffersWithoutAPlaceOfTheirOwnAndPacksOfOtherMarkets) {
    shop->specialOffersContainer = nullptr;
    root().userData->marketPlatform = {{.Id = 1, .Name = "Bazaar"}, {.Id = 2, .Name = "Myket"}};
    root().userData->mainUnitShopItem = {
        {.Id = 1, .Order = 1, .MarketPlatformId = 1, .ProductId = "a", .IdMainUnit = 2},
        {.Id = 1, .Order = 1, .MarketPlatformId = 2, .IdMainUnit = 2}, // without a product, but Myket's own
        {.Id = 2, .Order = 1, .MarketPlatformId = 1, .ProductId = "b", .IdMainUnit = 2},
        {.Id = 3, .Order = 0, .IdMainUnit = 2},
        {.Id = 4, .Order = 0, .IdMainUnit = 2},
        {.Id = 5, .Order = 2, .IdMainUnit = 77},
        {.Id = 6, .Order = 2}};
    StoreChannelManager::use(StoreChannelFactory::Create(StoreKind::Myket));
    open();
    QList<int> ids;
    for (const ItemManager* row : std::as_const(shop->categories[1]->items))
        ids << row->BoundShopItem().Id;
    EXPECT_EQ(ids, QList<int>({4, 3, 1}));
    EXPECT_EQ(shop->visibleTabs(), QList<int>({0, 2}));
    EXPECT_FALSE(shop->showsSpecialOffers());
}

TEST_F(ShopTest, RibbonsAndLabels) {
    const DateTime now = DateTime::utcNow();
    const std::optional<DateTime> before = now.addDays(-1), after = now.addDays(1);
    const struct {
        MainUnitShopItem item;
        const char *amount, *discount;
        bool ribbon;
    } cases[] = {
        {{.Name = "a + b", .Order = 1}, "a + b", "", false},
        {{.Name = "<b>50 + 10", .Order = 0, .Discount = 20, .DiscountEndDateTime = before},
         "\u202A&lt;b&gt;50 <font color=\"#FFD600\">+ 10</font>\u202C",
         "20%",
         true},
        {{.Name = "+10", .Order = 0}, "\u202A<font color=\"#FFD600\">+10</font>\u202C", "", true},
        {{.Name = "x",
          .Order = 1,
          .Discount = 15,
          .DiscountStartDateTime = before,
          .DiscountEndDateTime = after},
         "x",
         "15%",
         true},
        {{.Name = "x", .Order = 1, .Discount = 15, .DiscountStartDateTime = after}, "x", "", false},
        {{.Name = "x", .Order = 1, .DiscountEndDateTime = after, .DiscountLabelImage = "new"}, "x", "", true},
    };
    for (const auto& [item, amount, discount, ribbon] : cases) {
        ItemManager row;
        row.setData(item);
        EXPECT_EQ(row.itemAmount(), amount);
        EXPECT_EQ(row.discountText(), discount) << amount;
        EXPECT_EQ(row.hasRibbon(), ribbon) << amount;
        EXPECT_EQ(row.itemPrice(), "0 تومان ");
    }
}

} // namespace
