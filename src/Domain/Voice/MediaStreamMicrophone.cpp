// The microphone side of the voice controller.

#include "Core/Device/AppDevice.h"
#include "Domain/Voice/MediaStreamController.h"
#include "Host/Audio/Audio.h"
#include "Host/Frame/DeviceTime.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static bool HasMicrophonePermission() {
    return appDevice().permissions->isGranted(host::Permission::Microphone);
}

void MediaStreamController::ToggleMute() {
    if (!_canPublish) return warn(u"[MediaStream] Cannot publish — server deny. Mute ignored."_s);
    // Where there was none, it is looked for anew, and opened
    SetMuted(!_userLocallyMuted && !_lacksMicrophone);
}

void MediaStreamController::SetMuted(bool muted) {
    const bool isNew = std::exchange(_userLocallyMuted, muted) != muted;
    ApplyMicState();
    if (isNew) emit muteChanged();
}

void MediaStreamController::ApplyMicState() {
    if (forceListenOnly) {
        MuteLocalTrack(true);
        if (_micSource) log(u"[MediaStream] Mic stopped: forceListenOnly=%1"_s.arg(nameOf(forceListenOnly)));
        StopLocalCapture();
    } else if (isInSession()) {
        StartLocalCapture();
        MuteLocalTrack(mustBeMuted());
    } else {
        MuteLocalTrack(true);
        StopLocalCapture();
    }
}

void MediaStreamController::StartLocalCapture() {
    PersistVoiceHost();
    if (!_localMicGo) {
        _micSource.reset();
        _localAudioTrack.reset();
    }
    if (_micSource) {
        PersistRuntimeVoiceObject(_localMicGo);
        MuteLocalTrack(mustBeMuted());
        return TryPublishLocalTrack();
    }
    if (!HasMicrophonePermission()) {
        log(u"[MediaStream] Microphone permission not granted yet — requesting."_s);
        if (!_permissionRoutine.isRunning())
            _permissionRoutine = startRoutine(RequestMicPermissionThenCapture());
        return;
    }
    host::Audio* audio = host::Audio::instance();
    const QStringList devices = audio ? audio->microphone().devices() : QStringList();
    if (std::exchange(_lacksMicrophone, devices.isEmpty()) != devices.isEmpty())
        emit lacksMicrophoneChanged();
    if (devices.isEmpty()) return warn(u"[MediaStream] No microphone devices; capture skipped."_s);
    try {
        _micDeviceName = devices.first();
        openMicrophone();
    } catch (const std::exception& problem) {
        error(u"[MediaStream] Mic start failed: "_s + QString::fromUtf8(problem.what()));
        StopLocalCapture();
    }
}

void MediaStreamController::openMicrophone() {
    auto* object = new host::SceneObject(VoiceRuntimeRoot());
    object->setObjectName(u"LocalMicCapture"_s);
    _localMicGo = object;
    auto* source = object->add<host::AudioSource>();
    _micLevelMeter = object->add<MicCaptureLevelMeter>();
    _micLevelMeter->EnsureRingBuffer();
    // Ahead of the microphone source, which clears what it takes
    _micLevelMeter->listenTo(source);
    _micSource = std::make_unique<MicrophoneSource>(_micDeviceName, object);
    ConfigureVoiceAudioSource(source);
    MuteLocalTrack(mustBeMuted());
    log(u"[MediaStream] LocalMicCapture started on '%1' state=%2 muted=%3."_s.arg(
        _micDeviceName, textOf(_currentState), nameOf(mustBeMuted())));
    SyncMicLoopback();
    TryPublishLocalTrack();
}

host::Routine MediaStreamController::RequestMicPermissionThenCapture() {
    log(u"[MediaStream] Requesting microphone permission…"_s);
    constexpr double patience = 30;
    if (!HasMicrophonePermission()) {
        appDevice().permissions->request(host::Permission::Microphone);
        const auto isOver = [deadline = host::unscaledNow() + patience] {
            return HasMicrophonePermission() || host::unscaledNow() >= deadline;
        };
        co_await host::until(isOver);
    }
    _permissionRoutine = {};
    if (!HasMicrophonePermission()) {
        warn(u"[MediaStream] Microphone permission denied."_s);
        emit OnVoiceError(u"Microphone permission denied"_s);
    } else if (_canPublish && !forceListenOnly && isInSession()) {
        StartLocalCapture();
    }
}

void MediaStreamController::TryPublishLocalTrack() {
    if (!_micSource || _localAudioTrack || !_mediaRoom || !isInRoom()) return;
    _localAudioTrack = std::make_shared<LocalAudioTrack>(u"microphone"_s, _micSource->samples());
    MuteLocalTrack(mustBeMuted());
    _publishRoutine.stop();
    _publishRoutine = startRoutine(PublishLocalTrackRoutine());
    log(u"[MediaStream] Local track made, publishing. muted=%1"_s.arg(nameOf(mustBeMuted())));
}

host::Routine MediaStreamController::PublishLocalTrackRoutine() {
    while (_localAudioTrack && _mediaRoom && !_mediaRoom->localParticipant())
        co_await host::nextFrame();
    if (!_localAudioTrack || !_mediaRoom) co_return;
    const AudioPublishOptions options{.source = AudioPublishOptions::Source::Microphone,
                                      .maxBitrate = std::clamp(audioBitrateKbps, 16, 64) * 1000,
                                      .discontinuousTransmission = true,
                                      .redundantAudio = true};
    const AudioRoomOperationPtr operation = _mediaRoom->publish(_localAudioTrack, options);
    const auto isDone = [operation] { return !operation || operation->isDone(); };
    co_await host::until(isDone);
    _publishRoutine = {};
    if (!IsYieldError(operation.get())) co_return;
    error(
        u"[MediaStream] Publishing the microphone failed; others will not hear you until the next join: "_s +
        DescribeYieldError(operation.get()));
    emit OnVoiceError(u"Microphone publish failed"_s);
}

void MediaStreamController::MuteLocalTrack(bool muted) {
    if (_localAudioTrack) _localAudioTrack->setMuted(muted);
}

void MediaStreamController::StopLocalCapture() {
    std::exchange(_publishRoutine, {}).stop();
    if (_localAudioTrack && _mediaRoom) _mediaRoom->unpublish(_localAudioTrack);
    _localAudioTrack.reset();
    _micSource.reset();
    StopMicLoopback();
    _micLevelMeter = nullptr;
    _micDeviceName.clear();
    debugMicPeak = debugMicRms = 0;
    if (_localMicGo) _localMicGo->remove();
    _localMicGo = nullptr;
}

void MediaStreamController::RecoverVoiceAfterSceneChange(const QString& reason) {
    PersistVoiceHostAndCapture(reason);
    if (_leaveRequested || !isInSession()) return;
    ApplyRemotePlayback(_canSubscribe);
    KeepRemoteVoiceSourcesPlaying();
    if (forceListenOnly) return ApplyMicState();
    const bool isRecording = !_micDeviceName.isEmpty() && MicrophoneSource::isRecording();
    if (isRecording && _localMicGo && _micSource && _localMicGo->isActive()) {
        ConfigureVoiceAudioSource(_micSource->source());
        MuteLocalTrack(mustBeMuted());
        TryPublishLocalTrack();
        return log(u"[MediaStream] Capture still alive after %1 canPublish=%2 recording=true"_s.arg(
            reason, nameOf(_canPublish)));
    }
    warn(u"[MediaStream] Local capture dead after "_s + reason + u" — rebuilding. "_s +
         u"go=%1 source=%2 recording=%3 canPublish=%4"_s.arg(nameOf(_localMicGo), nameOf(bool(_micSource)),
                                                             nameOf(isRecording), nameOf(_canPublish)));
    StopLocalCapture();
    ApplyMicState();
}

// Aids for developers

void MediaStreamController::SyncMicLoopback() {
    if (!debugHearLocalMic || !_micLevelMeter) return StopMicLoopback();
    if (!_loopbackGo) {
        host::AudioSource* source = makeSource(u"LocalMicLoopback"_s);
        _loopbackGo = source->object();
        constexpr int rate = host::AudioMixer::sampleRate;
        source->setClip(host::AudioClip::fromSamples(u"LocalMicLoopbackSilence"_s, rate, 1,
                                                     std::vector<float>(size_t(rate))));
        _loopbackFilter = source->object()->add<MicCaptureLoopbackFilter>();
        ConfigureVoiceAudioSource(source);
        log(u"[MediaStream] LocalMicLoopback playing captured samples (not published). Use headphones."_s);
    }
    _loopbackFilter->SetSource(_micLevelMeter);
    _loopbackFilter->SetDelayMs(debugLoopbackDelayMs);
    _loopbackFilter->SetGain(debugLoopbackVolume);
}

void MediaStreamController::StopMicLoopback() {
    if (_loopbackGo) _loopbackGo->remove();
    _loopbackGo = nullptr;
    _loopbackFilter = nullptr;
}

void MediaStreamController::RefreshMicLevelDebug() {
    debugMicPeak = _micLevelMeter ? _micLevelMeter->Peak() : 0;
    debugMicRms = _micLevelMeter ? _micLevelMeter->Rms() : 0;
    if (!_micLevelMeter || !logMicLevelEverySecond || host::unscaledNow() < _nextMicLevelLog) return;
    _nextMicLevelLog = host::unscaledNow() + 1;
    log(u"[MediaStream] micPeak=%1 micRms=%2 recording=%3 device=%4"_s.arg(
        QString::number(debugMicPeak, 'f', 3), QString::number(debugMicRms, 'f', 3),
        nameOf(!_micDeviceName.isEmpty() && MicrophoneSource::isRecording()), _micDeviceName));
}
