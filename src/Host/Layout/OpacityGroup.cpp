#include "Host/Layout/OpacityGroup.h"

#include <QQmlEngine>

namespace host {

OpacityGroup::OpacityGroup(QQuickItem* item) : QObject(item), m_item(item) {
    connect(m_item, &QQuickItem::opacityChanged, this, &OpacityGroup::changed);
}

OpacityGroup* OpacityGroup::qmlAttachedProperties(QObject* object) {
    auto* item = qobject_cast<QQuickItem*>(object);
    return item ? new OpacityGroup(item) : nullptr;
}

OpacityGroup* OpacityGroup::of(QQuickItem* item) {
    return qobject_cast<OpacityGroup*>(qmlAttachedPropertiesObject<OpacityGroup>(item));
}

void OpacityGroup::setInteractable(bool interactable) {
    if (interactable == m_interactable) return;
    m_interactable = interactable;
    apply();
}

void OpacityGroup::setBlocksTouches(bool blocks) {
    if (blocks == m_blocksTouches) return;
    m_blocksTouches = blocks;
    apply();
}

void OpacityGroup::apply() {
    m_item->setEnabled(m_interactable && m_blocksTouches);
    emit changed();
}

bool OpacityGroup::letsTouchesThrough(const QQuickItem* item) {
    for (; item; item = item->parentItem()) {
        const auto* group = qobject_cast<OpacityGroup*>(
            qmlAttachedPropertiesObject<OpacityGroup>(const_cast<QQuickItem*>(item), false));
        if (group && !group->m_blocksTouches) return true;
    }
    return false;
}

} // namespace host
