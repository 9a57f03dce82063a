#pragma once

#include "Core/Records/Shop.h"
#include "Host/Scene/SceneComponent.h"

#include <QVariantList>

//! The older shop: packs of coins on a fixed number of places.
class ShopPanel : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int slotCount MEMBER slotCount)
    //! The places in use, each with `amount` and `price`.
    Q_PROPERTY(QVariantList shopItemElement READ elements NOTIFY changed)

public:
    using SceneComponent::SceneComponent;
    QVariantList elements() const;

signals:
    void changed();

protected:
    void onShown() override;

private:
    int slotCount = 6;
    QList<MainUnitShopItem> m_bound;
};
