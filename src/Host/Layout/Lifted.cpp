#include "Host/Layout/Lifted.h"

#include <QTransform>

#include <cmath>

namespace host {

Lifted::Lifted(QQuickItem* item, QQuickItem* layer)
    : m_item(item), m_position(item->position()), m_size(item->size()), m_rotation(item->rotation()),
      m_scale(item->scale()), m_opacity(item->opacity()), m_z(item->z()) {
    QQuickItem* const former = item->parentItem();
    Q_ASSERT(former);
    m_gap = new QQuickItem(former);
    m_gap->setSize(m_size);
    m_gap->setImplicitWidth(m_size.width());
    m_gap->setImplicitHeight(m_size.height());
    m_gap->setPosition(m_position);
    m_gap->setVisible(item->isVisible());
    m_gap->stackAfter(item);

    const QTransform place = former->itemTransform(layer, nullptr);
    m_parent = new QQuickItem(layer);
    m_parent->setTransformOrigin(QQuickItem::TopLeft);
    m_parent->setSize(former->size());
    m_parent->setPosition(place.map(QPointF()));
    m_parent->setScale(std::hypot(place.m11(), place.m12()));
    m_parent->setRotation(qRadiansToDegrees(std::atan2(place.m12(), place.m11())));
    item->setParentItem(m_parent);
}

Lifted& Lifted::operator=(Lifted&& other) noexcept {
    if (this == &other) return *this;
    putBack();
    m_item = std::exchange(other.m_item, nullptr);
    m_gap = std::exchange(other.m_gap, nullptr);
    m_parent = std::exchange(other.m_parent, nullptr);
    m_position = other.m_position;
    m_size = other.m_size;
    m_rotation = other.m_rotation;
    m_scale = other.m_scale;
    m_opacity = other.m_opacity;
    m_z = other.m_z;
    return *this;
}

bool Lifted::putBack() {
    QQuickItem* const item = m_item;
    QQuickItem* const former = m_gap ? m_gap->parentItem() : nullptr;
    m_item = nullptr;
    if (item) {
        item->setParentItem(former);
        if (former) item->stackBefore(m_gap);
        if (item->size() != m_size) item->setSize(m_size);
        item->setPosition(m_position);
        item->setRotation(m_rotation);
        item->setScale(m_scale);
        item->setOpacity(m_opacity);
        item->setZ(m_z);
    }
    delete m_gap;
    delete m_parent;
    return item && former;
}

} // namespace host
