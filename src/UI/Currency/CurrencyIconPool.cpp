/*
 * Keeps a queue of idle icons for each template. Get takes the front one and makes a new one when
 * the queue is empty; Return deactivates an icon and puts it at the back. Return needs the same
 * template as Get, or the icon ends up in another template's queue.
 */
#include "UI/Currency/CurrencyIconPool.h"

#include "Logging/VelkLog.h"

using host::SceneObject;

CurrencyIconPool::Icons& CurrencyIconPool::iconsOf(QQmlComponent* blueprint) {
    Icons& icons = m_icons[blueprint];
    if (!icons.parent) {
        icons.parent = new SceneObject(object());
        icons.parent->setObjectName("Pool_" + blueprint->objectName());
    }
    return icons;
}

void CurrencyIconPool::PrewarmPool(QQmlComponent* blueprint) {
    if (!blueprint) return;
    for (int i = 0; i < initialPoolSize; ++i)
        make(blueprint);
}

void CurrencyIconPool::make(QQmlComponent* blueprint) {
    Icons& icons = iconsOf(blueprint);
    if (SceneObject* icon = SceneObject::instantiate(*blueprint, icons.parent, {{"active", false}}))
        icons.idle.emplace_back(icon);
}

SceneObject* CurrencyIconPool::Get(QQmlComponent* blueprint, QQuickItem* parent) {
    if (!blueprint) {
        VelkLog::Error("Cannot get icon from pool: prefab is null!");
        return nullptr;
    }
    auto& idle = iconsOf(blueprint).idle;
    if (idle.empty()) make(blueprint);
    if (idle.empty()) return nullptr;
    SceneObject* icon = idle.front();
    idle.pop_front();
    // An idle icon may have been destroyed meanwhile. Its entry is dropped and the next tried,
    // until one is alive or a new one is made.
    if (!icon) return Get(blueprint, parent);
    icon->setParentObject(parent);
    icon->setActive(true);
    return icon;
}

void CurrencyIconPool::Return(QQmlComponent* blueprint, SceneObject* icon) {
    if (!blueprint || !icon) return;
    Icons& icons = iconsOf(blueprint);
    icon->setActive(false);
    icon->setParentObject(icons.parent);
    icons.idle.emplace_back(icon);
}
