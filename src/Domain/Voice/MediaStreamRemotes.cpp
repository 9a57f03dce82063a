// What the voice controller does about the other participants.

#include "Domain/Voice/MediaStreamController.h"
#include "Host/Frame/FrameLoop.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static const host::FrameClock& frameClock() { return host::FrameLoop::instance()->clock(); }

// One participant

host::AudioSource* MediaStreamController::makeSource(const QString& name) {
    auto* object = new host::SceneObject(VoiceRuntimeRoot());
    object->setObjectName(name);
    auto* source = object->add<host::AudioSource>();
    source->loop = true;
    return source;
}

void MediaStreamController::ConfigureVoiceAudioSource(host::AudioSource* source) {
    if (source && source->clip() && !source->isPlaying()) source->play();
}

void MediaStreamController::BindRemoteAudio(const AudioRoom::TrackPtr& track, const QString& identity) {
    if (identity.isEmpty() || !track || !_mediaRoom) return; // a listener may have left
    if (const auto bound = _remoteAudioSources.find(identity);
        bound != _remoteAudioSources.end() && bound->second && _remoteAudioStreams.contains(identity))
        return;
    RemoveRemoteAudio(identity);
    host::AudioSource* source = makeSource(u"RemoteAudio_"_s + identity);
    source->setMuted(!_canSubscribe);
    _remoteAudioSources[identity] = source;
    _remoteAudioStreams[identity] = std::make_unique<RemoteAudioStream>(*track, source);
    ConfigureVoiceAudioSource(source);
    emit OnRemoteAudioBound(identity, source);
    emit heardChanged();
    log(u"[MediaStream] Remote audio bound."_s);
}

void MediaStreamController::RemoveRemoteAudio(const QString& identity) {
    const auto source = _remoteAudioSources.find(identity);
    if (source == _remoteAudioSources.end() && !_remoteAudioStreams.contains(identity)) return;
    _remoteAudioStreams.erase(identity);
    if (source != _remoteAudioSources.end()) {
        if (source->second) source->second->object()->remove();
        _remoteAudioSources.erase(source);
    }
    emit OnRemoteAudioRemoved(identity);
    emit heardChanged();
}

void MediaStreamController::dropRemoteAudio() {
    _lastRemoteIdentities.clear();
    _boundExistingRemotes = _loggedConnectRemoteScan = false;
    _lastReconcileFrame = -1;
    _nextRemoteReconcileUnscaled = 0;
    _remoteAudioStreams.clear();
    for (const auto& [identity, source] : std::exchange(_remoteAudioSources, {}))
        if (source) source->object()->remove();
    emit heardChanged();
}

void MediaStreamController::TryBindRemotePublication(const AudioRoom::PublicationPtr& publication,
                                                     const QString& identity,
                                                     bool requestSubscribeIfMissing) {
    if (!publication || identity.isEmpty()) return;
    if (publication->track)
        BindRemoteAudio(publication->track, identity);
    else if (requestSubscribeIfMissing && publication->kind == AudioPublication::Kind::Audio && _mediaRoom)
        _mediaRoom->subscribe(publication);
}

void MediaStreamController::BindRemoteParticipantAudio(const AudioRoom::ParticipantPtr& participant) {
    const auto publications = participant->publications; // subscribing may change them
    for (const auto& publication : publications)
        TryBindRemotePublication(publication, participant->identity, true);
}

void MediaStreamController::onParticipantConnected(const AudioRoom::ParticipantPtr& participant) {
    if (!participant->identity.isEmpty()) _lastRemoteIdentities.insert(participant->identity);
    log(u"[MediaStream] Participant joined."_s);
    BindRemoteParticipantAudio(participant);
}

void MediaStreamController::onParticipantDisconnected(const AudioRoom::ParticipantPtr& participant) {
    _lastRemoteIdentities.erase(participant->identity);
    log(u"[MediaStream] Participant left."_s);
    RemoveRemoteAudio(participant->identity);
}

// All of them

QStringList MediaStreamController::heard() const {
    QStringList result;
    for (const auto& [identity, source] : _remoteAudioSources)
        result.append(identity);
    return result;
}

void MediaStreamController::ApplyRemotePlayback(bool enabled) {
    for (const auto& [identity, source] : _remoteAudioSources)
        if (source) source->setMuted(!enabled);
}

void MediaStreamController::KeepRemoteVoiceSourcesPlaying() {
    if (!isInRoom()) return;
    for (const auto& [identity, source] : _remoteAudioSources)
        ConfigureVoiceAudioSource(source);
}

//! The quick check: everyone in the room is known and heard.
bool MediaStreamController::isUpToDate() const {
    const auto& others = _mediaRoom->remoteParticipants();
    if (others.size() != _lastRemoteIdentities.size()) return false;
    return std::all_of(others.begin(), others.end(), [this](const AudioRoom::ParticipantPtr& other) {
        if (other->identity.isEmpty()) return true;
        const auto source = _remoteAudioSources.find(other->identity);
        return _lastRemoteIdentities.contains(other->identity) && source != _remoteAudioSources.end() &&
               source->second;
    });
}

void MediaStreamController::ReconcileRemoteAudio(const QString& reason) {
    if (!_mediaRoom) return;
    const bool isPoll = reason == u"poll", isReconnect = reason == u"reconnected";
    if (!isPoll && !isReconnect && _lastReconcileFrame == frameClock().frame()) return;
    _lastReconcileFrame = frameClock().frame();
    if (isPoll && isUpToDate()) return;

    const auto others = _mediaRoom->remoteParticipants();
    std::set<QString> live;
    for (const auto& other : others)
        if (!other->identity.isEmpty()) live.insert(other->identity);
    const bool isFirstScan =
        !_loggedConnectRemoteScan && (isReconnect || reason == u"connect-yield" || reason == u"connected");
    if (live != _lastRemoteIdentities || isFirstScan) {
        const auto own = _mediaRoom->localParticipant();
        log(u"[MediaStream] Scan remotes (%1) local=%2 remotes=%3"_s
                .arg(reason, own ? own->identity : _participantIdentity)
                .arg(others.size()));
        _loggedConnectRemoteScan = true;
    }
    if (!live.empty()) _boundExistingRemotes = true;
    const std::set<QString> before = std::exchange(_lastRemoteIdentities, live);
    for (const QString& identity : before) {
        if (live.contains(identity)) continue;
        log(u"[MediaStream] Participant left."_s);
        RemoveRemoteAudio(identity);
    }
    for (const auto& other : others) {
        if (other->identity.isEmpty()) continue;
        if (!before.contains(other->identity)) log(u"[MediaStream] Participant joined."_s);
        BindRemoteParticipantAudio(other);
    }
}

void MediaStreamController::ReconcileRemoteAudioIfDue() {
    constexpr double RemoteReconcileIntervalSeconds = 0.5;
    if (!isInRoom() || !_mediaRoom || frameClock().unscaledTime() < _nextRemoteReconcileUnscaled) return;
    _nextRemoteReconcileUnscaled = frameClock().unscaledTime() + RemoteReconcileIntervalSeconds;
    ReconcileRemoteAudio(u"poll"_s);
}

void MediaStreamController::StartLateJoinRemoteRetry() {
    if (!_lateJoinRetryRoutine.isRunning())
        _lateJoinRetryRoutine = startRoutine(LateJoinRemoteRetryRoutine());
}

//! Those who were in the room first are not always announced.
host::Routine MediaStreamController::LateJoinRemoteRetryRoutine() {
    int count = 0;
    for (const double wait : {0.15, 0.35, 0.75, 1.5, 3.0, 5.0}) {
        co_await host::realSeconds(wait);
        if (_leaveRequested || !_mediaRoom || !isInRoom()) co_return;
        ReconcileRemoteAudio(u"late-join-%1"_s.arg(++count));
        if (_boundExistingRemotes) co_return;
    }
}
