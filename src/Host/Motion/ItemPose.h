#pragma once

#include <QQuickItem>

namespace host {

enum class Axis { X, Y, Z };

//! What a plain item lacks: an own scale for each axis, and turns about the x and y axis, seen straight
//! from the front. It works about the item's transform origin and is added to an item on first use.
class ItemPose : public QQuickTransform {
    Q_OBJECT

public:
    static QPointF scaleOf(const QQuickItem* item);
    //! An equal scale ends up in the item's own `scale`.
    static void setScale(QQuickItem* item, QPointF scale);
    static double angleOf(const QQuickItem* item, Axis axis);
    static void setAngle(QQuickItem* item, Axis axis, double degrees);

    void applyTo(QMatrix4x4* matrix) const override;

private:
    explicit ItemPose(QQuickItem* item);
    static ItemPose* find(const QQuickItem* item);
    static ItemPose* of(QQuickItem* item);

    QQuickItem* m_item;
    QPointF m_scale{1, 1};
    double m_angleX = 0, m_angleY = 0;
};

} // namespace host
