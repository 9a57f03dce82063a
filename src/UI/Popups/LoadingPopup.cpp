/*
 * Drives the loading overlay: its text, cancel button, fades and a spinner turned by a routine
 * that runs while the popup is visible.
 */
#include "UI/Popups/LoadingPopup.h"

#include "Host/Frame/FrameLoop.h"
#include "UI/Popups/PopupSoundManager.h"

using namespace host;

void LoadingPopup::Setup(const LoadingRequest& request) {
    m_message = request.MessageText;
    m_cancellable = request.IsCancellable;
    emit contentChanged();
}

void LoadingPopup::SetCancellable(bool cancellable) {
    m_cancellable = cancellable;
    emit contentChanged();
}

void LoadingPopup::UpdateMessage(const QString& message) {
    m_message = message;
    emit contentChanged();
}

void LoadingPopup::Show() {
    PopupBase::Show();
    // A routine left from an earlier Show would turn the spinner a second time in each frame.
    m_spinning.stop();
    m_spinning = startRoutine(spin());
}

Routine LoadingPopup::spin() {
    while (IsVisible()) {
        // Scaled by frame time: at 360 degrees a second, a frame of 0.02 s adds 7.2 degrees.
        if (spinnerRect)
            spinnerRect->setRotation(spinnerRect->rotation() +
                                     spinSpeed * FrameLoop::instance()->clock().deltaTime());
        co_await nextFrame();
    }
}

void LoadingPopup::PlayShowAnimation() {
    canvasGroup->setOpacity(0);
    showing().append(tween::fade(object(), 1, fadeInDuration));
}

void LoadingPopup::PlayHideAnimation() { hiding().append(tween::fade(object(), 0, fadeOutDuration)); }

void LoadingPopup::tapCancel() {
    PopupSoundManager::Instance()->PlayButtonClick();
    // Copied, as the handler may lead to ResetState, which clears the member.
    const auto handler = onCancelRequested;
    if (handler) handler();
}

void LoadingPopup::ResetState() {
    PopupBase::ResetState();
    m_spinning.stop();
    onCancelRequested = {};
    m_message.clear();
    // Comes last because its contentChanged also announces the emptied message.
    SetCancellable(false);
}
