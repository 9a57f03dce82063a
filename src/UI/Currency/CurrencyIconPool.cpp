#include "UI/Currency/CurrencyIconPool.h"

#include "Logging/VelkLog.h"

using host::SceneObject;

CurrencyIconPool::Icons& CurrencyIconPool::iconsOf(QQmlComponent* prefab) {
    Icons& icons = m_icons[prefab];
    if (!icons.parent) {
        icons.parent = new SceneObject(object());
        icons.parent->setObjectName("Pool_" + prefab->objectName());
    }
    return icons;
}

void CurrencyIconPool::PrewarmPool(QQmlComponent* prefab) {
    if (!prefab) return;
    for (int i = 0; i < initialPoolSize; ++i)
        make(prefab);
}

void CurrencyIconPool::make(QQmlComponent* prefab) {
    Icons& icons = iconsOf(prefab);
    if (SceneObject* icon = SceneObject::instantiate(*prefab, icons.parent, {{"active", false}}))
        icons.idle.emplace_back(icon);
}

SceneObject* CurrencyIconPool::Get(QQmlComponent* prefab, QQuickItem* parent) {
    if (!prefab) {
        VelkLog::Error("Cannot get icon from pool: prefab is null!");
        return nullptr;
    }
    auto& idle = iconsOf(prefab).idle;
    if (idle.empty()) make(prefab);
    if (idle.empty()) return nullptr;
    SceneObject* icon = idle.front();
    idle.pop_front();
    if (!icon) return Get(prefab, parent);
    icon->setParentObject(parent);
    icon->setActive(true);
    return icon;
}

void CurrencyIconPool::Return(QQmlComponent* prefab, SceneObject* icon) {
    if (!prefab || !icon) return;
    Icons& icons = iconsOf(prefab);
    icon->setActive(false);
    icon->setParentObject(icons.parent);
    icons.idle.emplace_back(icon);
}
