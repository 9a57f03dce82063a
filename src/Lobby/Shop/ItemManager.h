#pragma once

#include "Core/Records/Shop.h"

#include <QColor>
#include <QObject>
#include <QtQml/qqmlregistration.h>

//! One pack of the shop, as its card shows it.
class ItemManager : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("made by the shop")
    //! Name or amount, as markup: of a special offer, the bonus has a colour of its own.
    Q_PROPERTY(QString itemAmount READ itemAmount NOTIFY changed)
    Q_PROPERTY(QString itemPrice READ itemPrice NOTIFY changed)
    Q_PROPERTY(QString itemImage READ itemImage NOTIFY changed)
    //! The currency that it gives; 0 where that isn't told.
    Q_PROPERTY(int mainUnit READ mainUnit NOTIFY changed)
    Q_PROPERTY(bool hasRibbon READ hasRibbon NOTIFY changed)
    //! Of the ribbon; empty while no discount has been told.
    Q_PROPERTY(QString discountText READ discountText NOTIFY changed)
    Q_PROPERTY(bool isSpecialOffer READ isSpecialOffer NOTIFY changed)

public:
    using QObject::QObject;

    void setData(const MainUnitShopItem& shopItem);
    const MainUnitShopItem& BoundShopItem() const { return boundShopItem; }
    //! For a pack without a picture of its own.
    void setTemplateImage(const QString& picture);

    static bool ShouldShowDiscountRibbon(const MainUnitShopItem& item);
    //! Goes by the device's clock; both ends belong to the window.
    static bool IsDiscountWindowOpen(const MainUnitShopItem& item);

    QString itemAmount() const { return m_amount; }
    QString itemPrice() const { return m_price; }
    QString itemImage() const { return m_image; }
    int mainUnit() const { return boundShopItem.IdMainUnit.value_or(0); }
    bool hasRibbon() const { return m_hasRibbon; }
    QString discountText() const { return m_discount; }
    bool isSpecialOffer() const;

    QColor specialOfferBonusColor{0xFF, 0xD6, 0x00};

signals:
    void changed();

private:
    void ApplyAmountLabel(const MainUnitShopItem& item);

    MainUnitShopItem boundShopItem;
    QString m_amount, m_price, m_image, m_discount;
    bool m_hasRibbon = false;
};
