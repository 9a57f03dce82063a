#pragma once

#include <QPointer>
#include <QQuickItem>

namespace host {

//! Shows an item in another layer for a while, for instance above a dark cover, without moving it on screen.
//! At the end it returns to its exact former place, order and geometry, whatever was done to it meanwhile.
//! Its layout keeps the gap, and its `anchors` and bindings to `parent` find a stand-in of the same size.
class Lifted {
public:
    Lifted(QQuickItem* item, QQuickItem* layer);
    ~Lifted() { putBack(); }
    Lifted(Lifted&&) = default;
    Lifted& operator=(Lifted&& other) noexcept;

    //! Null once it was put back or destroyed.
    QQuickItem* item() const { return m_item; }
    //! Whether the item would be seen in its former place. False as well when that is gone.
    bool isPlaceShown() const { return m_gap && m_gap->isVisible(); }
    //! False when the former place or the item itself is gone; the item is then in no scene.
    bool putBack();

private:
    QPointer<QQuickItem> m_item;
    QPointer<QQuickItem> m_gap;    // holds the place where it was
    QPointer<QQuickItem> m_parent; // stands in for the former parent
    QPointF m_position;
    QSizeF m_size;
    qreal m_rotation = 0, m_scale = 1, m_opacity = 1, m_z = 0;
};

} // namespace host
