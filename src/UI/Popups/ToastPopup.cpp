/*
 * Shows one toast's request and hides it after a while; Setup comes before Show, whose countdown
 * reads the Duration from the stored request.
 */
#include "UI/Popups/ToastPopup.h"

using namespace host;

void ToastPopup::Setup(const ToastRequest& request) {
    m_request = request;
    emit contentChanged();
}

void ToastPopup::Show() {
    PopupBase::Show();
    m_autoHide.stop();
    m_autoHide = startRoutine([this]() -> Routine {
        co_await seconds(m_request.Duration);
        Hide();
    });
}

void ToastPopup::ResetState() {
    PopupBase::ResetState();
    m_autoHide.stop();
    if (popupRect) popupRect->setX(0);
    Setup(ToastRequest({}, 0));
}
