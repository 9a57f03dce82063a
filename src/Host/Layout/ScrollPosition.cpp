/*
 * Translates the place of a Flickable's content into a value from 1 at the top to 0 at the bottom,
 * and back. The item is held as a plain QQuickItem, so properties, signals and calls go by name
 * through the meta-object system. No position is stored here: value() computes it anew from the
 * item at each read.
 */
#include "Host/Layout/ScrollPosition.h"

#include <QQmlEngine>

#include <algorithm>

namespace host {

ScrollPosition::ScrollPosition(QQuickItem* flickable) : QObject(flickable), m_flickable(flickable) {
    for (const char* signal :
         {SIGNAL(contentYChanged()), SIGNAL(contentHeightChanged()), SIGNAL(heightChanged())})
        connect(flickable, signal, this, SIGNAL(valueChanged()));
    connect(flickable, SIGNAL(draggingChanged()), this, SLOT(onDraggingChanged()));
}

ScrollPosition* ScrollPosition::of(QQuickItem* flickable) {
    // The first request creates the object through qmlAttachedProperties(), later ones find the
    // same one.
    return static_cast<ScrollPosition*>(qmlAttachedPropertiesObject<ScrollPosition>(flickable));
}

ScrollPosition* ScrollPosition::qmlAttachedProperties(QObject* object) {
    return object->inherits("QQuickFlickable") ? new ScrollPosition(static_cast<QQuickItem*>(object))
                                               : nullptr;
}

//! How far the content can move.
qreal ScrollPosition::range() const {
    return std::max(0.0, number("contentHeight") + number("topMargin") + number("bottomMargin") -
                             m_flickable->height());
}

qreal ScrollPosition::value() const {
    const qreal way = range();
    // With 3000 of content in a height of 1000 and no margins the way is 2000, so 500 scrolled
    // down gives 1 - 500 / 2000 = 0.75.
    return way > 0 ? 1 - (number("contentY") - number("originY") + number("topMargin")) / way : 1;
}

void ScrollPosition::setValue(qreal value) {
    m_flickable->setProperty("contentY", number("originY") - number("topMargin") + (1 - value) * range());
}

qreal ScrollPosition::velocity() const { return number("verticalVelocity"); }

void ScrollPosition::stop() { QMetaObject::invokeMethod(m_flickable, "cancelFlick"); }

void ScrollPosition::onDraggingChanged() {
    if (m_flickable->property("dragging").toBool())
        emit dragBegan();
    else
        emit dragEnded();
}

} // namespace host
