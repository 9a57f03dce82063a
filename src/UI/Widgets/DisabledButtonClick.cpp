#include "UI/Widgets/DisabledButtonClick.h"

#include "Host/Frame/FrameLoop.h"
#include "Host/Input/Input.h"
#include "UI/Popups/PopupManager.h"

DisabledButtonClick::DisabledButtonClick(QObject* parent) : QObject(parent) {
    // Disabled elements hear nothing, so it looks for itself
    if (auto* loop = host::FrameLoop::instance())
        connect(loop, &host::FrameLoop::frameEnded, this, &DisabledButtonClick::onFrame);
}

void DisabledButtonClick::onFrame() {
    const auto* control = qobject_cast<QQuickItem*>(parent());
    const host::Input* input = host::Input::instance();
    if (!control || !input) return;
    const double now = host::FrameLoop::instance()->clock().monotonicSeconds();
    if (control->isEnabled()) m_enabledAt = now;
    // One that has just been pressed, and works, needs no explanation
    if (input->pressBegan())
        m_pressed = !control->isEnabled() && now - m_enabledAt > 1 && isHit(input->pointer());
    if (input->pressEnded() && std::exchange(m_pressed, false) && !control->isEnabled() &&
        isHit(input->pointer())) {
        PopupManager::Instance()->ShowToast(disabledMessage, 2);
        emit disabledClick();
    }
}

bool DisabledButtonClick::isHit(QPointF point) const {
    const auto* control = qobject_cast<QQuickItem*>(parent());
    for (const QQuickItem* item : host::Input::instance()->itemsAt(point)) {
        if (item == control || control->isAncestorOf(item)) return true;
        if (item->acceptedMouseButtons() != Qt::NoButton) return false;
    }
    return false;
}
