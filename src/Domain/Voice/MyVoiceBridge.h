#pragma once

#include "Domain/Voice/MediaStreamController.h"

//! Puts the app's voice controller, whenever there is one, in reach of buttons and other events of a screen.
class MyVoiceBridge : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    //! Optional: works only while the server lets the user speak.
    Q_PROPERTY(QQuickItem* muteButton MEMBER muteButton)
    //! The controller, for bindings; null until there is one.
    Q_PROPERTY(MediaStreamController* voice READ voice NOTIFY voiceChanged)

public:
    using SceneComponent::SceneComponent;

    QPointer<QQuickItem> muteButton;
    MediaStreamController* voice() const { return _voice; }

public slots:
    void OnPresentSuccess() { RequestJoinFromActiveGame(); }
    void RequestJoinFromActiveGame();
    void OnLeaveRoom() { Leave(); }
    void Leave();
    void ToggleMute();
    void SetMuted(bool muted);
    void LogState();

signals:
    void voiceChanged();

protected:
    void onCreated() override;
    void onFrame() override;
    void onDestroyed() override;

private:
    bool TryBindVoice(bool logIfMissing = true);
    void onGrants(bool canPublish);
    void onError(const QString& message);

    host::Ref<MediaStreamController> _voice;
    QMetaObject::Connection _onMuteClicked;
};

//! Colours a dot by the state of the voice room.
class VoiceStatusIndicator : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    //! Anything with a colour.
    Q_PROPERTY(QQuickItem* statusDot MEMBER statusDot)
    //! The controller whose state it shows, for bindings; null until there is one.
    Q_PROPERTY(MediaStreamController* voice READ voice NOTIFY voiceChanged)
    Q_PROPERTY(QColor connectedColor MEMBER connectedColor)
    Q_PROPERTY(QColor disconnectedColor MEMBER disconnectedColor)
    Q_PROPERTY(QColor reconnectingColor MEMBER reconnectingColor)

public:
    using SceneComponent::SceneComponent;

    QPointer<QQuickItem> statusDot;
    MediaStreamController* voice() const { return _boundVoice; }
    QColor connectedColor = QColor::fromRgbF(0, 1, 0);
    QColor disconnectedColor = QColor::fromRgbF(0.5f, 0.5f, 0.5f);
    QColor reconnectingColor = QColor(255, 235, 4);

signals:
    void voiceChanged();

protected:
    void onShown() override;
    void onHidden() override;
    void onFrame() override;

private:
    bool BindVoice();
    void UpdateDot();

    host::Ref<MediaStreamController> _boundVoice;
};
