#pragma once

#include "Core/Records/Field.h"

//! An amount of a main unit, sold for money.
struct MainUnitShopItem {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(QString, Name);
    FIELD(QString, Description);
    FIELD(QString, Detail);
    FIELD(std::optional<int>, Order);
    FIELD(std::optional<int>, MarketPlatformId);
    FIELD(QString, ProductId);
    FIELD(std::optional<int>, Currency);
    FIELD(std::optional<int>, CurrencyPrice);
    FIELD(std::optional<int>, Discount);
    FIELD(std::optional<DateTime>, DiscountStartDateTime);
    FIELD(std::optional<DateTime>, DiscountEndDateTime);
    FIELD(std::optional<quint8>, State);
    FIELD(std::optional<int>, IdMainUnit); //!< unit granted
    FIELD(std::optional<qint64>, Amount);  //!< amount granted
    FIELD(QString, IconImage);
    FIELD(QString, DiscountLabelImage);
    FIELD(QString, BackgroundImage);
};

//! Content sold for a main unit.
struct ContentShopItem {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(std::optional<int>, IdGameContent);
    FIELD(QString, Name);
    FIELD(QString, Description);
    FIELD(std::optional<int>, Order);
    FIELD(std::optional<qint64>, MainUnitPrice);
    FIELD(std::optional<qint64>, Discount);
    FIELD(std::optional<DateTime>, DiscountStartDateTime);
    FIELD(std::optional<DateTime>, DiscountEndDateTime);
    FIELD(std::optional<quint8>, State);
    FIELD(QString, IconImage);
    FIELD(QString, DiscountLabelImage);
    FIELD(QString, BackgroundImage);
    FIELD(std::optional<int>, IdMainUnit); //!< unit of the price
};

struct ShopContentItem {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(std::optional<int>, GameContentId);
    FIELD(QString, Name);
    FIELD(QString, Description);
    FIELD(QString, Detail);
    FIELD(std::optional<int>, CaregorieId);
    FIELD(std::optional<int>, Order);
    FIELD(std::optional<int>, PriceUnit);
    FIELD(std::optional<qint64>, Price);
    FIELD(std::optional<qint64>, Discount);
    FIELD(std::optional<DateTime>, DiscountStartDateTime);
    FIELD(std::optional<DateTime>, DiscountEndDateTime);
    FIELD(std::optional<quint8>, State);
    FIELD(std::optional<int>, Type);
    FIELD(std::optional<int>, Value);
    FIELD(QString, IconImage);
    FIELD(QString, DiscountLabelImage);
    FIELD(QString, BackgroundImage);
};

struct GameContent {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(QString, Name);
    FIELD(QString, Description);
    FIELD(QString, Detail);
    FIELD(std::optional<int>, CaregorieId);
    FIELD(QString, IconImage);
    FIELD(std::optional<quint8>, Type);
};

struct UserGameContent {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(std::optional<int>, IdUser);
    FIELD(std::optional<int>, IdGameContent);
    FIELD(std::optional<qint64>, Amount);
};

struct ConsumeContentItem {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(int, IdUser) = 0;
    FIELD(std::optional<int>, IdGameContentItem);
    FIELD(std::optional<int>, Value);
    FIELD(std::optional<DateTime>, ConsumeDateTime);
    FIELD(QString, Description);
};

//! An app market.
struct MarketPlatform {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(QString, Name);
    FIELD(QString, Description);
    FIELD(QString, AddressUrl);
    FIELD(QString, IconImage);
    FIELD(QString, IdpPaymentGateway);
    FIELD(QString, AddressPaymentGateway);
};

struct TransactionContentItem {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(int, IdUser) = 0;
    FIELD(std::optional<int>, IdShopContentItem);
    FIELD(std::optional<DateTime>, BuyDateTime);
    FIELD(std::optional<int>, MainUnitPrice);
    FIELD(std::optional<qint64>, Discount);
    FIELD(QString, Description);
};

struct TransactionMainUnitShopItem {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(int, IdUser) = 0;
    FIELD(int, IdMainShopItem) = 0;
    FIELD(std::optional<DateTime>, BuyDateTime);
    FIELD(std::optional<qint64>, CurrencyPrice);
    FIELD(std::optional<qint64>, Discount);
    FIELD(QString, ProductId);
    FIELD(QString, OrderId);
    FIELD(QString, PurchaseToken);
    FIELD(QString, Description);
};

struct TransactionMainUnit {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(int, IdUser) = 0;
    FIELD(int, IdMainShopItem) = 0;
    FIELD(std::optional<DateTime>, BuyDateTime);
    FIELD(std::optional<qint64>, CurrencyPrice);
    FIELD(std::optional<qint64>, Discount);
    FIELD(QString, TokenTransaction);
    FIELD(QString, Description);
};
