/*
 * Checks how a market reply becomes the rows of the shop, as a plain function call without server
 * or event loop. Packs from the main and shop lists that share an id are merged into one, and
 * mappings, discounts and rewards are joined to them by that id. The first test looks at the whole
 * list; the others feed in a single pack and read its one row.
 */
#include "Network/Api/WebApiClient/MarketV2CatalogMapper.h"
#include "QtPrinters.h"

#include <gtest/gtest.h>

#include <limits>

using Pack = MainUnitShopItemV2Dto;

// A wrong number of rows is reported without stopping, since a fatal assertion cannot be used in a
// function that returns a value. With no rows, value(0) gives a default one instead of reading
// past the end.
static MainUnitShopItem onlyRow(const MarketV2ConfigResponse& reply) {
    const auto rows = MarketV2CatalogMapper::ToMarketConfig(reply).ShopItems;
    EXPECT_EQ(rows.size(), 1);
    return rows.value(0);
}

TEST(MarketCatalogue, MakesOneRowForEachMarket) {
    // Pack 7 gets a row for each active mapping: market 1 with "p1", and market 2 with the pack's
    // own id because that mapping names none. Market 3 is not active and drops out. Pack 8 joins
    // its product id from one list with market 5 from the other. Of the two packs 9 the first
    // wins, and the null entry is skipped.
    const MarketV2ConfigResponse reply{
        .mainItems = {std::nullopt, Pack{.id = 7, .productId = "own"}, Pack{.id = 8, .productId = "eight"}},
        .shopItems = {Pack{.id = 9, .name = "first"}, Pack{.id = 9, .name = "second"},
                      Pack{.id = 8, .marketPlatformId = 5}},
        .productMappings =
            {{{.mainUnitShopItemId = 7, .marketPlatformId = 1, .productId = "p1", .isActive = true}},
             {{.mainUnitShopItemId = 7, .marketPlatformId = 3, .productId = "p3"}},
             {{.mainUnitShopItemId = 7, .marketPlatformId = 2, .isActive = true}}},
    };
    const MarketConfig config = MarketV2CatalogMapper::ToMarketConfig(reply);
    QStringList rows;
    // A missing market or order is written as -1, which keeps it apart from the real order 0 of
    // pack 9.
    for (const MainUnitShopItem& row : config.ShopItems)
        rows << QString("%1 %2 %3 %4")
                    .arg(row.Id)
                    .arg(row.ProductId)
                    .arg(row.MarketPlatformId.value_or(-1))
                    .arg(row.Order.value_or(-1));
    EXPECT_EQ(rows, (QStringList{"7 p1 1 -1", "7 own 2 -1", "8 eight 5 -1", "9  -1 0"}));
    EXPECT_EQ(config.ShopItems.last().Name, "first");
    // Both have to be non-null although the reply sets neither.
    EXPECT_FALSE(config.MainUnits.isNull());
    EXPECT_FALSE(config.Rewards.isNull());
}

TEST(MarketCatalogue, PricesAndDiscountsFitTheirMembers) {
    // A base price goes before a currency price, and the shop's currency price before the main
    // one: 1 against 3 gives 3. Three billion does not fit an int and is held at its maximum.
    struct {
        Pack main;
        Pack shop;
        std::optional<int> price;
    } const prices[] = {
        {{.basePrice = 3'000'000'000}, {}, std::numeric_limits<int>::max()},
        {{}, {.currencyPrice = 500}, 500},
        {{.currencyPrice = 1}, {.basePrice = 2, .currencyPrice = 3}, 2},
        {{.currencyPrice = 1}, {.currencyPrice = 3}, 3},
        {{}, {}, {}},
    };
    for (const auto& [main, shop, price] : prices)
        EXPECT_EQ(onlyRow({.mainItems = {main}, .shopItems = {shop}}).CurrencyPrice, price);

    // Discounts are held between 0 and 255, so 300 becomes 255 and -5 becomes 0.
    for (const auto& [value, discount] : {std::pair(300, 255), {-5, 0}, {20, 20}}) {
        // The discount of the other scope comes first and has the same item id, so 99 would show
        // up if the scope were ignored.
        const auto row = onlyRow({.mainItems = {Pack{.id = 1}},
                                  .activeDiscounts = {{{.shopScope = 2, .shopItemId = 1, .value = 99}},
                                                      {{.shopScope = 1, .shopItemId = 1, .value = value}}}});
        EXPECT_EQ(row.Discount, discount);
        // The row has an end time even though the discount gives none.
        EXPECT_TRUE(row.DiscountEndDateTime);
    }
    EXPECT_FALSE(onlyRow({.mainItems = {Pack()}}).Discount);
}

TEST(MarketCatalogue, FindsTheUnitThatAPackGrants) {
    // A unit given by number beats the words, and the shop's 4 beats the main 5. Otherwise the
    // texts decide, in Persian too, and the name goes before the description: "Gem pack" with "100
    // coins" is unit 2.
    struct {
        Pack main;
        Pack shop;
        std::optional<int> unit;
    } const cases[] = {
        {{.productId = "coin_100"}, {}, 1},
        {{.name = "Gem pack", .description = "100 coins"}, {}, 2},
        {{.name = "بسته", .detail = "۱۰ الماس"}, {}, 2},
        {{.name = "pack"}, {}, {}},
        {{.name = "coin", .idMainUnit = 5}, {.mainUnitId = 4}, 4},
        {{.name = "coin", .mainUnitId = 5}, {}, 5},
    };
    for (const auto& [main, shop, unit] : cases)
        EXPECT_EQ(onlyRow({.mainItems = {main}, .shopItems = {shop}}).IdMainUnit, unit);

    // Only the reward of type 1 counts, though it comes second. It replaces the pack's own unit 1
    // and amount 100 with 6 and 3.
    const auto rewarded = onlyRow({
        .mainItems = {Pack{.id = 3, .idMainUnit = 1, .amount = 100}},
        .rewards = {{{.shopScope = 1, .shopItemId = 3, .rewardType = 2, .targetId = 9, .quantity = 9}},
                    {{.shopScope = 1, .shopItemId = 3, .rewardType = 1, .targetId = 6, .quantity = 3}}},
    });
    EXPECT_EQ(rewarded.IdMainUnit, 6);
    EXPECT_EQ(rewarded.Amount, 3);
    // The product id alone sets this order; the ordinary one below leaves it unset.
    EXPECT_EQ(onlyRow({.mainItems = {Pack{.productId = "SEG_pack"}}}).Order, 0);
    EXPECT_EQ(onlyRow({.mainItems = {Pack{.productId = "coins_10"}}}).Order, std::nullopt);
}
