#pragma once

#include <QQuickItem>

namespace host {

//! Places an item by anchors in its parent, attached to it: `Placement.position: Qt.point(0, -40)`.
//!
//! The item's pivot lies at `position`, measured from the anchor. Anchors and pivot are fractions of the
//! parent's and the item's size; all are the middle unless set. Where the anchors differ, the item stretches
//! with its parent. It keeps its place as parent and item change size, turn and scale, and follows when x or
//! y are set. QML that needs no position to animate is simpler with Qt Quick's own `anchors`.
class Placement : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("attached to items")
    QML_ATTACHED(Placement)
    Q_PROPERTY(QPointF anchorMin READ anchorMin WRITE setAnchorMin NOTIFY changed)
    Q_PROPERTY(QPointF anchorMax READ anchorMax WRITE setAnchorMax NOTIFY changed)
    Q_PROPERTY(QPointF pivot READ pivot WRITE setPivot NOTIFY changed)
    Q_PROPERTY(QPointF position READ position WRITE setPosition NOTIFY changed)
    //! Where the item stretches: how much larger it is than the space between its anchors.
    Q_PROPERTY(QSizeF extraSize READ extraSize WRITE setExtraSize NOTIFY changed)

public:
    explicit Placement(QQuickItem* item);
    //! The item's placement. When it had none, it begins with where the item lies.
    static Placement* of(QQuickItem* item);
    static Placement* qmlAttachedProperties(QObject* object);

    QPointF anchorMin() const { return m_anchorMin; }
    void setAnchorMin(QPointF anchor) { set(m_anchorMin, anchor); }
    QPointF anchorMax() const { return m_anchorMax; }
    void setAnchorMax(QPointF anchor) { set(m_anchorMax, anchor); }
    //! Both anchors.
    void setAnchor(QPointF anchor);
    QPointF pivot() const { return m_pivot; }
    void setPivot(QPointF pivot) { set(m_pivot, pivot); }
    QPointF position() const { return m_position; }
    void setPosition(QPointF position) { set(m_position, position); }
    QSizeF extraSize() const { return m_extraSize; }
    void setExtraSize(QSizeF size) { set(m_extraSize, size); }

signals:
    void changed();

private:
    template <class T>
    void set(T& member, const T& value) {
        if (member == value) return;
        member = value;
        place();
        emit changed();
    }
    void watchParent();
    void place();
    void readPosition();
    QPointF anchorPoint() const;
    QPointF pivotPoint() const;

    QQuickItem* const m_item;
    QPointF m_anchorMin{0.5, 0.5}, m_anchorMax{0.5, 0.5}, m_pivot{0.5, 0.5};
    QPointF m_position;
    QSizeF m_extraSize{0, 0};
    QMetaObject::Connection m_widthWatch, m_heightWatch;
    bool m_placing = false;
};

} // namespace host
