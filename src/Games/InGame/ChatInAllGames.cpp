/*
 * Pops a notice up from nothing and, once its time has passed, fades it and removes its scene
 * object.
 */
#include "Games/InGame/ChatInAllGames.h"

#include "Host/Frame/DeviceTime.h"
#include "Host/Motion/Tween.h"

void ChatInAllGames::Show(std::shared_ptr<User> sender, const QString& body) {
    m_user = std::move(sender);
    m_body = body;
    NotifLifeTime = host::unscaledNow() + LifeTime / 1000;
    emit changed();
    object()->setScale(0);
    host::tween::scale(object(), 1, 1).ease(host::Ease::OutBack);
}

void ChatInAllGames::onFixedStep() {
    if (host::unscaledNow() >= NotifLifeTime) DestroyVFX();
}

void ChatInAllGames::DestroyVFX() {
    // The fixed step keeps calling this during the fade; the flag lets one fade start.
    if (std::exchange(killnotif, true)) return;
    host::tween::fade(object(), 0, 0.5).owner(this).onComplete([this] { object()->remove(); });
}
