/*
 * Declares the loading overlay, whose message and cancel button QML reads through properties that
 * share one change signal. Its owner calls Setup, sets the cancel handler and then calls Show,
 * which starts the spinner routine.
 */
#pragma once

#include "UI/Popups/LoadingRequest.h"
#include "UI/Popups/PopupBase.h"

#include <functional>

//! The overlay that covers the screen with a spinner while work is under way.
class LoadingPopup : public PopupBase {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* spinnerRect MEMBER spinnerRect)
    Q_PROPERTY(QString message READ message NOTIFY contentChanged)
    Q_PROPERTY(bool cancellable READ isCancellable NOTIFY contentChanged)

public:
    using PopupBase::PopupBase;

    void Setup(const LoadingRequest& request);
    void SetCancellable(bool cancellable);
    // Replaces the previous handler; with an empty one tapCancel just plays its click.
    void SetCancelHandler(std::function<void()> handler) { onCancelRequested = std::move(handler); }
    void UpdateMessage(const QString& message);
    void Show() override;
    void ResetState() override;
    Q_INVOKABLE void tapCancel();

    QString message() const { return m_message; }
    bool isCancellable() const { return m_cancellable; }

    // Assigned from QML; while null, the routine runs on without turning anything.
    QQuickItem* spinnerRect = nullptr;
    double fadeInDuration = 0.3;
    double fadeOutDuration = 0.2;
    double spinSpeed = 360; //!< degrees a second, clockwise

protected:
    void PlayShowAnimation() override;
    void PlayHideAnimation() override;

private:
    host::Routine spin();

    QString m_message;
    bool m_cancellable = false;
    std::function<void()> onCancelRequested;
    // Kept so that Show and ResetState can stop the running spin.
    host::RoutineHandle m_spinning;
};
