/*
 * Connects screen elements to the app's voice controller, which may appear later than they do.
 * Both components look for it at the start and then once a frame until it is found. The bridge
 * forwards commands, binding first if necessary, and enables the mute button by the user's grants;
 * the indicator recolours its dot on state changes and lets go of the controller while hidden.
 */
#include "Domain/Voice/MyVoiceBridge.h"

using namespace Qt::StringLiterals;

// May run any number of times: unique connections keep repeated calls from delivering a signal
// twice, and each success applies the current grants again.
bool MyVoiceBridge::TryBindVoice(bool logIfMissing) {
    if (!_voice) {
        _voice = MediaStreamController::Resolve();
        if (_voice) emit voiceChanged();
    }
    if (!_voice) {
        if (logIfMissing) VelkLog::Error(u"[MyVoiceBridge] MediaStreamController not in scene!"_s);
        return false;
    }
    connect(_voice, &MediaStreamController::OnGrantsChanged, this, &MyVoiceBridge::onGrants,
            Qt::UniqueConnection);
    connect(_voice, &MediaStreamController::OnVoiceError, this, &MyVoiceBridge::onError,
            Qt::UniqueConnection);
    // The signal tells of later changes only, so the present value is applied by hand.
    onGrants(_voice->CanPublish());
    return true;
}

void MyVoiceBridge::onCreated() {
    TryBindVoice(false);
    // QQuickItem declares no clicked signal in C++, so the connection is made by name at run time.
    if (muteButton) _onMuteClicked = connect(muteButton, SIGNAL(clicked()), this, SLOT(ToggleMute()));
}

void MyVoiceBridge::onFrame() {
    // Without the false, a missing controller would be logged as an error on every frame.
    if (!_voice) TryBindVoice(false);
}

void MyVoiceBridge::onDestroyed() {
    if (_voice) _voice->disconnect(this);
    disconnect(_onMuteClicked);
}

void MyVoiceBridge::onGrants(bool canPublish) {
    if (muteButton) muteButton->setEnabled(canPublish);
}

void MyVoiceBridge::onError(const QString& message) {
    VelkLog::Error(u"[MyVoiceBridge] Voice: "_s + message);
}

void MyVoiceBridge::RequestJoinFromActiveGame() {
    if (TryBindVoice()) _voice->RequestJoinFromActiveGame();
}

void MyVoiceBridge::Leave() {
    if (TryBindVoice()) _voice->Leave();
}

void MyVoiceBridge::ToggleMute() {
    if (TryBindVoice()) _voice->ToggleMute();
}

void MyVoiceBridge::SetMuted(bool muted) {
    if (TryBindVoice()) _voice->SetMuted(muted);
}

void MyVoiceBridge::LogState() {
    if (!TryBindVoice()) return;
    const auto orNull = [](const QString& value) { return value.isNull() ? u"<null>"_s : value; };
    using D = VoiceDiagnostics;
    VelkLog::Log(u"[MyVoiceBridge] state=%1 canPublish=%2 "_s.arg(D::textOf(_voice->CurrentState()),
                                                                  D::nameOf(_voice->CanPublish())) +
                 u"canSubscribe=%1 phase=%2 "_s.arg(D::nameOf(_voice->CanSubscribe()),
                                                    orNull(_voice->CurrentPhase())) +
                 u"identity=%1 localMuted=%2"_s.arg(orNull(_voice->ParticipantIdentity()),
                                                    D::nameOf(_voice->IsUserLocallyMuted())));
}

void VoiceStatusIndicator::onShown() {
    BindVoice();
    UpdateDot();
}

void VoiceStatusIndicator::onFrame() {
    if (!_boundVoice && BindVoice()) UpdateDot();
}

void VoiceStatusIndicator::onHidden() {
    if (_boundVoice) _boundVoice->disconnect(this);
    // BindVoice returns early while this is set, so without the reset the next onShown would not
    // connect again.
    _boundVoice = nullptr;
    emit voiceChanged();
}

bool VoiceStatusIndicator::BindVoice() {
    if (_boundVoice) return true;
    _boundVoice = MediaStreamController::Resolve();
    if (!_boundVoice) return false;
    connect(_boundVoice, &MediaStreamController::OnVoiceStateChanged, this, &VoiceStatusIndicator::UpdateDot);
    emit voiceChanged();
    return true;
}

void VoiceStatusIndicator::UpdateDot() {
    const MediaStreamController* voice = _boundVoice ? _boundVoice.get() : MediaStreamController::Resolve();
    if (!voice || !statusDot) return;
    using State = MediaStreamController::VoiceState;
    const State state = voice->CurrentState();
    // States other than these two share the disconnected colour.
    statusDot->setProperty("color", state == State::Reconnecting ? reconnectingColor
                                    : state == State::Connected  ? connectedColor
                                                                 : disconnectedColor);
}
