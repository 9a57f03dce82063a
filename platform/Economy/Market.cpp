/*
 * Builds the shop from fixed tables and sells pictures from it for coins or gems. The config route
 * joins the currency packs with their rewards, product ids and discounts in one answer that does
 * not depend on the user. A purchase goes from the item lookup through the ownership check to
 * Wallet::spend(), and only then into m_state.purchases, which the ownership check and the
 * purchase lists read again. The older routes show the same tables and purchases in other record
 * types.
 */
#include "platform/Economy/Market.h"

#include "Core/Records/Model/Profile.h"
#include "platform/Pictures/Paths.h"

using namespace Qt::StringLiterals;

namespace platform {

using namespace Velk::Model::Profile;

static constexpr quint8 PacksScope = 1, GrantsUnit = 1;

namespace {
// One row of the price list; unit may be gems or tickets as well as coins. The order starts again
// at 1 for each unit, tomans is the price before the discount, and a discount of 0 means that none
// is announced.
struct CoinPack {
    int id;
    int order; //!< 0: a special offer
    const char* product;
    QString name;
    Unit unit;
    qint64 amount;
    int tomans;
    int discount;
};
} // namespace

static const QList<CoinPack>& coinPacks() {
    // getConfig() uses the id also for the reward and the discount of a pack, so it must be unique
    // here; it need not follow the order, as 16 comes between 6 and 7. The amount is the whole
    // sum: the first pack is named 50,000 + 10,000 and has 60000.
    static const QList<CoinPack> list = {
        {1, 0, "seg_nowruz", u"۵۰٬۰۰۰ + ۱۰٬۰۰۰"_s, Unit::Coin, 60000, 99000, 50},
        {2, 1, "coin_2000", u"۲٬۰۰۰ سکه"_s, Unit::Coin, 2000, 19000, 0},
        {3, 2, "coin_6000", u"۶٬۰۰۰ سکه"_s, Unit::Coin, 6000, 49000, 0},
        {4, 3, "coin_15000", u"۱۵٬۰۰۰ سکه"_s, Unit::Coin, 15000, 99000, 0},
        {5, 4, "coin_40000", u"۴۰٬۰۰۰ سکه"_s, Unit::Coin, 40000, 199000, 0},
        {6, 5, "coin_100000", u"۱۰۰٬۰۰۰ سکه"_s, Unit::Coin, 100000, 399000, 15},
        {16, 6, "coin_250000", u"۲۵۰٬۰۰۰ سکه"_s, Unit::Coin, 250000, 890000, 0},
        {7, 1, "gem_100", u"۱۰۰ الماس"_s, Unit::Gem, 100, 29000, 0},
        {8, 2, "gem_300", u"۳۰۰ الماس"_s, Unit::Gem, 300, 79000, 0},
        {9, 3, "gem_1000", u"۱٬۰۰۰ الماس"_s, Unit::Gem, 1000, 229000, 10},
        {13, 4, "gem_2500", u"۲٬۵۰۰ الماس"_s, Unit::Gem, 2500, 499000, 0},
        {14, 5, "gem_6000", u"۶٬۰۰۰ الماس"_s, Unit::Gem, 6000, 990000, 0},
        {15, 6, "gem_15000", u"۱۵٬۰۰۰ الماس"_s, Unit::Gem, 15000, 1990000, 20},
        {10, 1, "ticket_5", u"۵ بلیت"_s, Unit::Ticket, 5, 15000, 0},
        {11, 2, "ticket_20", u"۲۰ بلیت"_s, Unit::Ticket, 20, 49000, 0},
        {12, 3, "ticket_60", u"۶۰ بلیت"_s, Unit::Ticket, 60, 129000, 0},
    };
    return list;
}

static const QList<MarketPlatformV2Dto>& platforms() {
    static const QList<MarketPlatformV2Dto> list = {
        {.id = 1, .name = u"کافه بازار"_s, .description = u"Cafe Bazaar"_s},
        {.id = 2, .name = u"مایکت"_s, .description = u"Myket"_s},
    };
    return list;
}

const QList<ContentShopItemV2Dto>& Market::contentItems() {
    // The profile pictures 7 to 12: three for coins, three for gems
    static const QList<ContentShopItemV2Dto> list = [] {
        QList<ContentShopItemV2Dto> items;
        // The ids run from 507 to 512. Pictures 7, 8 and 9 cost 4000, 8000 and 12000 coins; 10, 11
        // and 12 cost 150, 300 and 450 gems. A picture equal to SupportPortrait gets state 0,
        // which keeps it out of the config and makes buyContent() refuse it.
        for (int picture = 7; picture <= 12; ++picture)
            items.append({.id = 500 + picture,
                          .name = u"تصویر %1"_s.arg(picture),
                          .order = picture,
                          .mainUnitId = quint8(picture < 10 ? Unit::Coin : Unit::Gem),
                          .basePrice = picture < 10 ? (picture - 6) * 4000 : (picture - 9) * 150,
                          .maxPurchasePerUser = 1,
                          .state = quint8(picture != SupportPortrait),
                          .iconImage = portraitPath(picture)});
        return items;
    }();
    return list;
}

Market::Market(Server& server, Wallet& wallet) : m_server(server), m_wallet(wallet) {
    server.store.keep(u"market"_s, m_state);
    server.routes.get(u"/api/v2/market/config"_s, this, &Market::getConfig);
    server.routes.post(u"/api/v2/market/content/purchase"_s, this, &Market::buyContent);

    const QString old = u"/api/Market/"_s;
    server.routes.post(old + u"GetMarketPlatform"_s, this, &Market::getPlatforms);
    server.routes.post(old + u"GetContentShopItem"_s, this, &Market::getContentItems);
    server.routes.post(old + u"GetTransactionContentItem"_s, this, &Market::getPurchases);
    server.routes.post(old + u"GetGameContent"_s, this, &Market::getContents);
    server.routes.post(old + u"GetUserGameContent"_s, this, &Market::getOwnContents);
    server.routes.post(old + u"GetTransactionDailyMainUnit"_s, this, &Market::getDailyUnits);
    server.routes.post(old + u"AddTransactionDailyMainUnit"_s, this, &Market::refuseOwnReward);
    server.routes.post(old + u"AddUserWinReward"_s, this, &Market::refuseOwnReward);
}

MarketV2ConfigResponse Market::getConfig(const Call&) const {
    const DateTime now = m_server.clock.now();
    MarketV2ConfigResponse all;
    for (const CoinPack& pack : coinPacks()) {
        MainUnitShopItemV2Dto item{.id = pack.id, .name = pack.name};
        item.order = pack.order;
        item.currency = 1;
        item.basePrice = pack.tomans;
        item.state = 1;
        item.productId = QString::fromLatin1(pack.product);
        item.description = pack.order ? pack.name : u"بسته‌ی نوروزی"_s;
        all.mainItems.append(item);
        // The reward row says what the pack brings: pack 8 has unit 2, gems, as its target and 300
        // as its quantity.
        all.rewards.append({{.id = pack.id,
                             .shopScope = PacksScope,
                             .shopItemId = pack.id,
                             .rewardType = GrantsUnit,
                             .targetId = int(pack.unit),
                             .quantity = pack.amount,
                             .displayOrder = 1}});
        // The id is counted before the row is added and runs on through the packs: 1 and 2 for the
        // first pack, 3 and 4 for the second. Both platforms get the same product id.
        for (const MarketPlatformV2Dto& platform : platforms())
            all.productMappings.append({{.id = int(all.productMappings.size()) + 1,
                                         .mainUnitShopItemId = pack.id,
                                         .marketPlatformId = platform.id,
                                         .productId = item.productId,
                                         .isActive = true}});
        // The basePrice above stays the full price; the discount travels in a row of its own. Its
        // days are counted from the current one, two back and five ahead, so the period moves
        // along with the clock.
        if (pack.discount)
            all.activeDiscounts.append({{.id = pack.id,
                                         .name = u"تخفیف"_s,
                                         .shopScope = PacksScope,
                                         .shopItemId = pack.id,
                                         .discountType = 1,
                                         .value = pack.discount,
                                         .startDateTime = now.dayStart().addDays(-2),
                                         .endDateTime = now.dayStart().addDays(5)}});
    }
    all.shopItems = all.mainItems;
    for (const ContentShopItemV2Dto& item : contentItems())
        if (item.state == 1) all.contentItems.append(item);
    for (const MarketPlatformV2Dto& platform : platforms())
        all.platforms.append(platform);
    return all;
}

// Searches the purchases of all users for this pair. The itemId is the shop id, such as 507 for
// picture 7, not the number of the picture.
bool Market::owns(int user, int itemId) const {
    return std::any_of(m_state.purchases.begin(), m_state.purchases.end(), [&](const Purchase& purchase) {
        return purchase.userId == user && purchase.itemId == itemId;
    });
}

// Each check throws before a purchase is recorded. The balance comes last because spend() takes
// the amount at once: after it, no further check can refuse the purchase.
ContentPurchaseResponse Market::buyContent(const Call& call, const ContentPurchaseRequest& body) {
    using namespace ProfilePictureErrorCodes;
    if (body.contentShopItemId <= 0)
        throw Refusal{400, MissingShopItemId, u"این تصویر الان قابل خرید نیست."_s};
    // An item whose state is not 1 is treated like an unknown id and ends in the same 404.
    const auto isMeant = [&](const auto& item) {
        return item.id == body.contentShopItemId && item.state == 1;
    };
    const auto item = std::find_if(contentItems().begin(), contentItems().end(), isMeant);
    if (item == contentItems().end())
        throw Refusal{404, ShopItemMissing, u"این تصویر الان قابل خرید نیست."_s};
    // Asked before spend(), so that a second try costs nothing.
    if (owns(call.user, item->id)) throw Refusal{409, AlreadyBought, u"این تصویر قبلاً خریداری شده است."_s};
    if (!m_wallet.spend(call.user, Unit(*item->mainUnitId), *item->basePrice, u"content %1"_s.arg(item->id)))
        throw Refusal{400, InsufficientFunds, u"موجودی کافی نیست."_s};
    // The id is the position in the list counted from 1, which stays unique as long as purchases
    // are only appended. Unit and price are copied, so a later change of the table does not alter
    // old purchases.
    const Purchase purchase{.id = m_state.purchases.size() + 1,
                            .userId = call.user,
                            .itemId = item->id,
                            .unit = *item->mainUnitId,
                            .price = *item->basePrice,
                            .time = m_server.clock.now()};
    m_state.purchases.append(purchase);
    return {.transactionId = purchase.id,
            .contentShopItemId = item->id,
            .finalPrice = purchase.price,
            .payMainUnitId = purchase.unit,
            .state = PurchaseStateSuccess};
}

QList<MarketPlatform> Market::getPlatforms(const Call&) const {
    QList<MarketPlatform> rows;
    for (const MarketPlatformV2Dto& platform : platforms())
        rows.append({.Id = platform.id, .Name = platform.name, .Description = platform.description});
    return rows;
}

// Unlike the config, this also lists items whose state is not 1 and sends the state along. The
// item id doubles as the content id, so these rows match those of getContents() and
// getOwnContents().
QList<ContentShopItem> Market::getContentItems(const Call&) const {
    QList<ContentShopItem> rows;
    for (const ContentShopItemV2Dto& item : contentItems())
        rows.append({.Id = item.id,
                     .IdGameContent = item.id,
                     .Name = item.name,
                     .Order = item.order,
                     .MainUnitPrice = item.basePrice,
                     .State = item.state,
                     .IconImage = item.iconImage,
                     .IdMainUnit = item.mainUnitId});
    return rows;
}

QList<GameContent> Market::getContents(const Call&) const {
    QList<GameContent> rows;
    for (const ContentShopItemV2Dto& item : contentItems())
        rows.append({.Id = item.id, .Name = item.name, .IconImage = item.iconImage});
    return rows;
}

// Oldest first, as they were bought, with the price paid then. The cast to int fits, since the
// highest price in the table is 12000.
QList<TransactionContentItem> Market::getPurchases(const Call& call) const {
    QList<TransactionContentItem> rows;
    for (const Purchase& purchase : m_state.purchases)
        if (purchase.userId == call.user)
            rows.append({.Id = purchase.id,
                         .IdUser = call.user,
                         .IdShopContentItem = purchase.itemId,
                         .BuyDateTime = purchase.time,
                         .MainUnitPrice = int(purchase.price)});
    return rows;
}

// The same purchases seen as belongings; Amount is 1 because buyContent() refuses an item that the
// user already has.
QList<UserGameContent> Market::getOwnContents(const Call& call) const {
    QList<UserGameContent> rows;
    for (const Purchase& purchase : m_state.purchases)
        if (purchase.userId == call.user)
            rows.append(
                {.Id = purchase.id, .IdUser = call.user, .IdGameContent = purchase.itemId, .Amount = 1});
    return rows;
}

void Market::refuseOwnReward(const Call&) const {
    // Older apps credited themselves; now whoever referees a game or a gift pays it out
    throw Refusal{403, 0, u"انجام این عملیات ممکن نشد."_s};
}

} // namespace platform
