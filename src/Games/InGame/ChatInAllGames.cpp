#include "Games/InGame/ChatInAllGames.h"

#include "Host/Frame/FrameLoop.h"
#include "Host/Motion/Tween.h"

static double now() { return host::FrameLoop::instance()->clock().unscaledTime(); }

void ChatInAllGames::Show(std::shared_ptr<User> sender, const QString& body) {
    m_user = std::move(sender);
    m_body = body;
    NotifLifeTime = now() + LifeTime / 1000;
    emit changed();
    object()->setScale(0);
    host::tween::scale(object(), 1, 1).ease(host::Ease::OutBack);
}

void ChatInAllGames::onFixedStep() {
    if (now() >= NotifLifeTime) DestroyVFX();
}

void ChatInAllGames::DestroyVFX() {
    if (std::exchange(killnotif, true)) return;
    host::tween::fade(object(), 0, 0.5).owner(this).onComplete([this] { object()->remove(); });
}
