/*
 * Hands out popup instances of one template and takes them back for reuse. A popup moves between
 * two lists: take brings it from the idle deque, or makes a new one, into activePopups, and Return
 * resets it and puts it back or removes it. Since Return ignores popups that are not in
 * activePopups, returning one twice can't put it among the idle ones twice.
 */
#include "UI/Popups/PopupPool.h"

#include "Logging/VelkLog.h"

#include <QQmlComponent>

PopupPoolBase::PopupPoolBase(QString kind, Finder find, QQmlComponent* blueprint,
                             host::SceneObject* container, int initialSize, int maxSize)
    : kind(std::move(kind)), find(std::move(find)), blueprint(blueprint), container(container),
      initialSize(initialSize), maxSize(maxSize), isValid(blueprint && container) {
    if (!isValid)
        VelkLog::Error(QString("[PopupPool<%1>] Prefab or container is null. Assign templates/containers on "
                               "PopupManager → PopupContext before showing popups.")
                           .arg(this->kind));
}

bool PopupPoolBase::MakeAhead() {
    if (!isValid || createdCount >= initialSize) return false;
    PopupBase* popup = make();
    if (popup) availablePool.emplace_back(popup);
    return popup;
}

PopupBase* PopupPoolBase::make() {
    if (!blueprint || !container) return nullptr;
    // Failed tries count too, so with an initialSize of 2 MakeAhead tries a broken template at
    // most twice.
    ++createdCount;
    auto* object = host::SceneObject::instantiate(*blueprint, container, {{"active", false}});
    PopupBase* popup = object ? find(object) : nullptr;
    if (popup) return popup;
    VelkLog::Error(QString("[PopupPool<%1>] The template holds no such popup.").arg(kind));
    if (object) object->remove();
    return nullptr;
}

PopupBase* PopupPoolBase::take() {
    if (!isValid) {
        VelkLog::Error(
            QString("[PopupPool<%1>] Cannot Get(): pool was created without a valid prefab/container.")
                .arg(kind));
        return nullptr;
    }
    PopupBase* popup = nullptr;
    // Entries that read as null are skipped.
    while (!popup && !availablePool.empty()) {
        popup = availablePool.front();
        availablePool.pop_front();
    }
    if (!popup) popup = make();
    if (!popup) return nullptr;
    popup->object()->setActive(true);
    // isCreated is asked after the activation; a popup that still isn't created goes back to the
    // idle ones and stays out of activePopups.
    if (!popup->isCreated()) {
        VelkLog::Error(
            QString("[PopupPool<%1>] Nothing can be shown while the popup system is hidden.").arg(kind));
        popup->object()->setActive(false);
        availablePool.emplace_back(popup);
        return nullptr;
    }
    activePopups.emplace_back(popup);
    return popup;
}

void PopupPoolBase::Return(PopupBase* popup) {
    if (!popup || !std::erase_if(activePopups, [&](const auto& active) { return active.get() == popup; }))
        return;
    popup->ResetState();
    popup->object()->setActive(false);
    // With a maxSize of 10, a popup that comes back while ten are idle is removed.
    if (int(availablePool.size()) < maxSize)
        availablePool.emplace_back(popup);
    else
        popup->object()->remove();
}

void PopupPoolBase::ReturnAll() {
    // Return erases from activePopups, so the loop needs a copy.
    const auto popups = activePopups;
    for (const auto& popup : popups)
        Return(popup);
    activePopups.clear();
}

void PopupPoolBase::Clear() {
    ReturnAll();
    for (const auto& popup : std::exchange(availablePool, {}))
        if (popup) popup->object()->remove();
}
