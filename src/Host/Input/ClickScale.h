#pragma once

#include <QQuickItem>

namespace host {

//! Makes the area of an element that takes touches larger or smaller than what is seen of it:
//!     containmentMask: ClickScale { scale: 1.4 }
class ClickScale : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(qreal scale MEMBER scale)

public:
    using QObject::QObject;
    //! The same from C++. The item owns it.
    static void apply(QQuickItem* item, qreal scale) {
        auto* mask = new ClickScale(item);
        mask->scale = scale;
        item->setContainmentMask(mask);
    }

    qreal scale = 1;

    Q_INVOKABLE bool contains(const QPointF& point) const {
        const auto* item = qobject_cast<QQuickItem*>(parent());
        if (!item) return false;
        const qreal moreX = item->width() * (scale - 1) / 2, moreY = item->height() * (scale - 1) / 2;
        return QRectF({}, item->size()).adjusted(-moreX, -moreY, moreX, moreY).contains(point);
    }
};

} // namespace host
