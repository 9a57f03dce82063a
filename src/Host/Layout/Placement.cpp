#include "Host/Layout/Placement.h"

#include <QQmlEngine>

namespace host {

Placement::Placement(QQuickItem* item) : QObject(item), m_item(item) {
    connect(item, &QQuickItem::xChanged, this, &Placement::readPosition);
    connect(item, &QQuickItem::yChanged, this, &Placement::readPosition);
    connect(item, &QQuickItem::widthChanged, this, &Placement::place);
    connect(item, &QQuickItem::heightChanged, this, &Placement::place);
    connect(item, &QQuickItem::rotationChanged, this, &Placement::place);
    connect(item, &QQuickItem::scaleChanged, this, &Placement::place);
    connect(item, &QQuickItem::parentChanged, this, &Placement::watchParent);
    watchParent();
}

Placement* Placement::of(QQuickItem* item) {
    if (QObject* known = qmlAttachedPropertiesObject<Placement>(item, false))
        return static_cast<Placement*>(known);
    const QPointF place = item->position();
    auto* placement = static_cast<Placement*>(qmlAttachedPropertiesObject<Placement>(item));
    item->setPosition(place);
    return placement;
}

Placement* Placement::qmlAttachedProperties(QObject* object) {
    auto* item = qobject_cast<QQuickItem*>(object);
    return item ? new Placement(item) : nullptr;
}

void Placement::setAnchor(QPointF anchor) {
    m_anchorMin = m_anchorMax = anchor;
    place();
    emit changed();
}

void Placement::watchParent() {
    disconnect(m_widthWatch);
    disconnect(m_heightWatch);
    const QQuickItem* parent = m_item->parentItem();
    if (!parent) return;
    m_widthWatch = connect(parent, &QQuickItem::widthChanged, this, &Placement::place);
    m_heightWatch = connect(parent, &QQuickItem::heightChanged, this, &Placement::place);
    place();
}

QPointF Placement::anchorPoint() const {
    const QSizeF space = m_item->parentItem()->size();
    const auto between = [](qreal min, qreal max, qreal pivot) { return min + (max - min) * pivot; };
    return {between(m_anchorMin.x(), m_anchorMax.x(), m_pivot.x()) * space.width(),
            between(m_anchorMin.y(), m_anchorMax.y(), m_pivot.y()) * space.height()};
}

//! In the parent's coordinates, whatever point the item turns about.
QPointF Placement::pivotPoint() const {
    return m_item->mapToItem(m_item->parentItem(),
                             {m_pivot.x() * m_item->width(), m_pivot.y() * m_item->height()});
}

void Placement::place() {
    const QQuickItem* parent = m_item->parentItem();
    if (m_placing || !parent) return;
    m_placing = true;
    if (const qreal part = m_anchorMax.x() - m_anchorMin.x(); part != 0)
        m_item->setWidth(parent->width() * part + m_extraSize.width());
    if (const qreal part = m_anchorMax.y() - m_anchorMin.y(); part != 0)
        m_item->setHeight(parent->height() * part + m_extraSize.height());
    m_item->setPosition(m_item->position() + anchorPoint() + m_position - pivotPoint());
    m_placing = false;
}

void Placement::readPosition() {
    if (m_placing || !m_item->parentItem()) return;
    const QPointF position = pivotPoint() - anchorPoint();
    if (position == m_position) return;
    m_position = position;
    emit changed();
}

} // namespace host
