/*
 * Gives a Qt Quick item separate x and y scales and flat turns about the x and y axes, through a
 * transform kept as the item's direct child. Readers take neutral values when that child is
 * absent, while writers create it only for values the item's own properties can't hold. A change
 * to an existing child calls update, and applyTo then supplies the matrix.
 */
#include "Host/Motion/ItemPose.h"

#include <QMatrix4x4>
#include <QtMath>

namespace host {

ItemPose::ItemPose(QQuickItem* item) : QQuickTransform(item), m_item(item) { appendToItem(item); }

ItemPose* ItemPose::find(const QQuickItem* item) {
    return item->findChild<ItemPose*>(QString(), Qt::FindDirectChildrenOnly);
}

ItemPose* ItemPose::of(QQuickItem* item) {
    ItemPose* pose = find(item);
    return pose ? pose : new ItemPose(item);
}

QPointF ItemPose::scaleOf(const QQuickItem* item) {
    const ItemPose* pose = find(item);
    return item->scale() * (pose ? pose->m_scale : QPointF(1, 1));
}

void ItemPose::setScale(QQuickItem* item, QPointF scale) {
    // Equal factors live in the item and unequal ones in the pose; the other side is reset to 1,
    // because scaleOf multiplies the two.
    const bool equal = scale.x() == scale.y();
    item->setScale(equal ? scale.x() : 1);
    ItemPose* pose = equal ? find(item) : of(item);
    if (!pose) return;
    pose->m_scale = equal ? QPointF(1, 1) : scale;
    pose->update();
}

double ItemPose::angleOf(const QQuickItem* item, Axis axis) {
    if (axis == Axis::Z) return item->rotation();
    const ItemPose* pose = find(item);
    if (!pose) return 0;
    return axis == Axis::X ? pose->m_angleX : pose->m_angleY;
}

void ItemPose::setAngle(QQuickItem* item, Axis axis, double degrees) {
    if (axis == Axis::Z) return item->setRotation(degrees);
    ItemPose* pose = of(item);
    (axis == Axis::X ? pose->m_angleX : pose->m_angleY) = degrees;
    pose->update();
}

// Angles become factors by their cosine: 60 degrees about y halves the width, 180 mirrors it.
void ItemPose::applyTo(QMatrix4x4* matrix) const {
    const QPointF origin = m_item->transformOriginPoint();
    matrix->translate(float(origin.x()), float(origin.y()));
    // The item applies its own rotation within this; the scale belongs within the rotation.
    matrix->rotate(float(m_item->rotation()), 0, 0, 1);
    // Without perspective a turned rectangle is just a narrower one, mirrored from behind
    matrix->scale(float(m_scale.x() * qCos(qDegreesToRadians(m_angleY))),
                  float(m_scale.y() * qCos(qDegreesToRadians(m_angleX))));
    matrix->rotate(float(-m_item->rotation()), 0, 0, 1);
    matrix->translate(float(-origin.x()), float(-origin.y()));
}

} // namespace host
