#pragma once

#include <QQuickItem>

namespace host {

//! What a whole subtree shares, attached to its root: `OpacityGroup.interactable: false`.
//! Its opacity is the item's own, which Qt Quick multiplies down the tree; fading alone disables nothing.
class OpacityGroup : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("attached to items")
    QML_ATTACHED(OpacityGroup)
    Q_PROPERTY(qreal opacity READ opacity WRITE setOpacity NOTIFY changed)
    //! Whether its controls react. When they don't, they still keep touches from what lies below.
    Q_PROPERTY(bool interactable READ interactable WRITE setInteractable NOTIFY changed)
    //! When not, touches go through the subtree to what lies below, and none of it reacts.
    Q_PROPERTY(bool blocksTouches READ blocksTouches WRITE setBlocksTouches NOTIFY changed)

public:
    explicit OpacityGroup(QQuickItem* item);
    //! The group of an item, made when missing.
    static OpacityGroup* of(QQuickItem* item);
    static OpacityGroup* qmlAttachedProperties(QObject* object);

    qreal opacity() const { return m_item->opacity(); }
    void setOpacity(qreal opacity) { m_item->setOpacity(opacity); }
    bool interactable() const { return m_interactable; }
    void setInteractable(bool interactable);
    bool blocksTouches() const { return m_blocksTouches; }
    void setBlocksTouches(bool blocks);

    //! Whether a group at or above the item doesn't block touches.
    static bool letsTouchesThrough(const QQuickItem* item);

signals:
    void changed();

private:
    void apply();

    QQuickItem* const m_item;
    bool m_interactable = true;
    bool m_blocksTouches = true;
};

} // namespace host
