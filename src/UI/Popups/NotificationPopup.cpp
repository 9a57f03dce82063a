/*
 * Runs a notification card from slide-in to slide-out, with a timer that hides it and a tween that
 * drains its bar over the same time. Show and Renew both restart the two through startTime, after
 * Setup has stored the request.
 */
#include "UI/Popups/NotificationPopup.h"

#include "UI/Popups/PopupSoundManager.h"

using namespace host;

void NotificationPopup::Setup(const NotificationRequest& request) {
    m_request = request;
    m_onGone = request.OnHide;
    setRemaining(1);
    emit contentChanged();
}

void NotificationPopup::Renew(const NotificationRequest& request) {
    Setup(request);
    startTime();
}

void NotificationPopup::Show() {
    m_isLeaving = false;
    PopupBase::Show();
    startTime();
}

void NotificationPopup::startTime() {
    // Without this a renewed card would leave on its old timer: with 5 s renewed after 3 s, it
    // goes at 8 s, not 5.
    m_autoHide.stop();
    progressTween.kill();
    // Zero or less means no timer, so the card stays with a full bar until something hides it.
    if (m_request.Duration <= 0) return;
    m_autoHide = startRoutine([this]() -> Routine {
        co_await seconds(m_request.Duration);
        Hide();
    });
    progressTween = tween::value(this, 1, 0, m_request.Duration, [this](double left) { setRemaining(left); })
                        .ease(Ease::Linear)
                        .start();
}

void NotificationPopup::PlayHideAnimation() {
    m_isLeaving = true;
    progressTween.kill();
    slideOut({0, -distance});
}

void NotificationPopup::tapCard() {
    PopupSoundManager::Instance()->PlayNotificationClick();
    // Copied, as the action may bring a new request into m_request.
    const OwnedCallback onClick = m_request.OnClick;
    onClick();
    Hide();
}

void NotificationPopup::tapClose() {
    PopupSoundManager::Instance()->PlayButtonClick();
    Hide();
}

void NotificationPopup::setRemaining(double remaining) {
    if (remaining == m_remaining) return;
    m_remaining = remaining;
    emit remainingChanged();
}

void NotificationPopup::ResetState() {
    PopupBase::ResetState();
    m_autoHide.stop();
    if (popupRect) popupRect->setPosition({0, 0});
    Setup(NotificationRequest({}, {}));
}
