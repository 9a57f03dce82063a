/*
 * Serves the shop and remembers who bought which content. buyContent() adds to the purchases in
 * MarketState, while owns() and the purchase routes read them. Payment goes through the Wallet,
 * which is held by reference, like the Server, so both must outlive the Market.
 */
#pragma once

#include "Core/Records/Api/Market.h"
#include "platform/Economy/Wallet.h"

namespace platform {

struct Purchase {
    Q_GADGET
    FIELD(qint64, id) = 0;
    FIELD(int, userId) = 0;
    // The id of an entry of contentItems(), not a picture number.
    FIELD(int, itemId) = 0;
    FIELD(quint8, unit) = 0;
    // What was paid at that time, in the unit above.
    FIELD(qint64, price) = 0;
    FIELD(::DateTime, time);
};

struct MarketState {
    Q_GADGET
    FIELD(QList<Purchase>, purchases);
};

//! The shop: currency packs for money, which only the app markets can sell, and content for coins and gems.
class Market {
public:
    Market(Server& server, Wallet& wallet);

    static const QList<ContentShopItemV2Dto>& contentItems();
    bool owns(int user, int itemId) const;

private:
    MarketV2ConfigResponse getConfig(const Call& call) const;
    ContentPurchaseResponse buyContent(const Call& call, const ContentPurchaseRequest& body);

    // Routes of older apps
    QList<MarketPlatform> getPlatforms(const Call& call) const;
    QList<ContentShopItem> getContentItems(const Call& call) const;
    QList<TransactionContentItem> getPurchases(const Call& call) const;
    QList<GameContent> getContents(const Call& call) const;
    QList<UserGameContent> getOwnContents(const Call& call) const;
    QList<TransactionDailyMainUnit> getDailyUnits(const Call&) const { return {}; }
    void refuseOwnReward(const Call& call) const;

    Server& m_server;
    Wallet& m_wallet;
    MarketState m_state;
};

} // namespace platform
