/*
 * Runs the voice session of a game: it asks the server for a ticket over the socket, connects an
 * AudioRoom with it, and turns the room's signals into voice states, microphone and playback.
 * RequestJoin sends the request, HandleVoiceJoinInfo takes the answer, ConnectToMediaServer makes
 * the room and ConnectRoutine waits for it; Leave and FailJoin undo this through
 * DisconnectMediaRoom. _currentState and _leaveRequested decide whether a late answer still
 * counts. Listeners may leave during a signal, which is why some steps look at the state or the
 * room again.
 */
#include "Domain/Voice/MediaStreamController.h"

#include "Core/App/VelkManager.h"
#include "Core/Device/AppDevice.h"
#include "Domain/Voice/Client/RelayRoom.h"
#include "Host/Audio/Audio.h"
#include "Host/Frame/DeviceTime.h"
#include "Network/Socket/Services/SocketService.h"
#include "Network/Socket/Services/SocketServiceLocator.h"
#include "Storage/GamesManager.h"

using namespace Qt::StringLiterals;
using Network::SocketServiceLocator;
using TodoEnum = ObjectForSend::TodoEnum;

// Claimed in onCreated and later compared with `this`, so that a duplicate neither handles scene
// changes nor clears it when destroyed.
static host::Ref<MediaStreamController> theMediaStreamController;

static QString seconds(double value) { return QString::number(value, 'f', 2); }

static QString reach() {
    switch (appDevice().info->reachability()) {
    case host::Reachability::None:
        return u"None"_s;
    case host::Reachability::Wifi:
        return u"Wifi"_s;
    case host::Reachability::Mobile:
        return u"Mobile"_s;
    }
    return u"?"_s;
}

MediaStreamController::~MediaStreamController() = default;

MediaStreamController* MediaStreamController::Resolve() {
    if (theMediaStreamController) return theMediaStreamController;
    // Before an instance has claimed the role, the scenes are searched for one; without scenes the
    // answer is null.
    auto* scenes = host::Scenes::instance();
    return scenes ? scenes->find<MediaStreamController>(true) : nullptr;
}

// Life of the component

void MediaStreamController::onCreated() {
    if (theMediaStreamController && theMediaStreamController != this)
        warn(u"[MediaStream] Duplicate instance — destroying this one."_s);
    if (!host::claimSingleton(theMediaStreamController, this, host::Duplicate::RemovesComponent)) return;
    // Only the instance that holds the role gets here, moves its object under the persistent root
    // and listens for scenes.
    PersistVoiceHost();
    connect(host::Scenes::instance(), &host::Scenes::loaded, this, &MediaStreamController::OnSceneLoaded);
}

void MediaStreamController::onHidden() {
    // During a session the handlers stay although the component is hidden, so that the join answer
    // and policy updates still arrive.
    if (!isInSession()) UnregisterFromSocket();
}

void MediaStreamController::onFrame() {
    // Tried on each frame because the socket services may appear later than this component; once
    // registered it returns at once.
    TryRegisterWithSocket();
    const bool isWaiting =
        _currentState == VoiceState::RequestingJoinInfo || _currentState == VoiceState::Connecting;
    // One deadline serves both waits, and ConnectToMediaServer renews it. With a patience of 10
    // seconds, a request at 100 fails at 110, but a ticket at 107 gives the connection until 117.
    if (isWaiting && host::unscaledNow() >= _joinDeadline) FailJoin(u"No answer in time"_s);
    RefreshMicLevelDebug();
    SyncMicLoopback();
    KeepRemoteVoiceSourcesPlaying();
    ReconcileRemoteAudioIfDue();
}

void MediaStreamController::onPause(bool paused) {
    if (paused || _currentState != VoiceState::Connected) return;
    // Back from a pause, the microphone and playback are set again from the grants; outside a
    // connected session there is nothing to restore.
    ApplyMicState();
    ApplyRemotePlayback(_canSubscribe);
}

void MediaStreamController::onDestroyed() {
    auto* scenes = host::Scenes::instance();
    if (scenes) scenes->disconnect(this);
    UnregisterFromSocket();
    // A duplicate stops here, so the pointer to the real instance survives.
    if (theMediaStreamController && theMediaStreamController != this) return;
    theMediaStreamController = nullptr;
    // Without scenes nobody could take over the room, so it is closed whatever disconnectOnDestroy
    // says.
    if (disconnectOnDestroy || !scenes) return DisconnectMediaRoom();
    // Nobody could close the microphone any more; the connection alone stays, until the app ends
    StopLocalCapture();
    dropRemoteAudio();
    if (!_mediaRoom) return;
    // The room outlives this object, so its signals are cut before the scenes become its owner
    // through the QObject parent.
    _mediaRoom->disconnect(this);
    _mediaRoom.release()->setParent(scenes);
}

// Socket

bool MediaStreamController::TryRegisterWithSocket() {
    if (_socketHandlersRegistered) return true;
    auto* registry = SocketServiceLocator::TryGetObserverRegistry();
    // Being shown is a condition, to match onHidden, which unregisters outside a session.
    if (!isShown() || !registry || !SocketServiceLocator::IsRegistered()) return false;
    registry->Register(this);
    registry->RegisterTodoHandler(TodoEnum::GetVoiceJoinInfo,
                                  {this, &MediaStreamController::HandleVoiceJoinInfo});
    registry->RegisterTodoHandler(TodoEnum::VoicePolicyUpdated,
                                  {this, &MediaStreamController::HandleVoicePolicyUpdated});
    _socketHandlersRegistered = true;
    log(u"[MediaStream] Socket ready — call RequestJoin after Present."_s);
    return true;
}

void MediaStreamController::UnregisterFromSocket() {
    // If the registry is gone, only the flag is cleared, so that a later frame registers with the
    // next one. The pairs of object and method must be those given when registering.
    if (auto* registry = SocketServiceLocator::TryGetObserverRegistry();
        registry && _socketHandlersRegistered) {
        registry->UnregisterTodoHandler(TodoEnum::GetVoiceJoinInfo,
                                        {this, &MediaStreamController::HandleVoiceJoinInfo});
        registry->UnregisterTodoHandler(TodoEnum::VoicePolicyUpdated,
                                        {this, &MediaStreamController::HandleVoicePolicyUpdated});
        registry->Unregister(this);
    }
    _socketHandlersRegistered = false;
}

void MediaStreamController::send(TodoEnum code) {
    VoiceRoomRequest request;
    // Serves joining and leaving alike, so roomId and gameId must still be those of the session
    // meant.
    request.roomId = roomId;
    ObjectForSend message;
    message.todo = int(code);
    message.state = {MessageCodes::locationOf(gameId, 1)};
    message.addData(request);
    SocketServiceLocator::Service()->Send(message, true);
}

// Joining

void MediaStreamController::RequestJoin(qint64 room, int game) {
    if (!TryRegisterWithSocket())
        return warn(
            u"[MediaStream] Socket not ready yet — wait for SocketBootstrap, then call RequestJoin again."_s);
    if (_currentState != VoiceState::Disconnected)
        return warn(u"[MediaStream] Already in %1 — call Leave() first."_s.arg(textOf(_currentState)));
    if (!SocketServiceLocator::IsRegistered())
        return error(u"[MediaStream] SocketService not registered; cannot send 520."_s);
    // One that still waits is about a session that is over
    _connectRoutine.stop();
    roomId = room;
    // Zero or less keeps the game that was set before.
    if (game > 0) gameId = game;
    _joinDeadline = host::unscaledNow() + joinPatienceSeconds;
    _leaveRequested = false;
    // Set before the request goes out, since HandleVoiceJoinInfo takes an answer in this state
    // only.
    SetState(VoiceState::RequestingJoinInfo);
    send(TodoEnum::GetVoiceJoinInfo);
    log(u"[MediaStream] Sent GetVoiceJoinInfo room=%1 game=%2 state=%3 platform=%4 reach=%5"_s.arg(roomId)
            .arg(gameId)
            .arg(textOf(_currentState), appDevice().info->facts().platform, reach()));
}

void MediaStreamController::RequestJoin(const std::shared_ptr<Room>& room) {
    if (!room) return error(u"[MediaStream] room is null."_s);
    RequestJoin(room->Id, room->GameId);
}

void MediaStreamController::RequestJoinFromActiveGame() {
    const VelkManager* root = VelkManager::Instance();
    const auto game = root && root->gamesManager ? root->gamesManager->ActiveGame : nullptr;
    if (!game || !game->room) return warn(u"[MediaStream] No active game room."_s);
    RequestJoin(game->room);
}

void MediaStreamController::EnsureJoined(const std::shared_ptr<Room>& room) {
    if (!room) return error(u"[MediaStream] EnsureJoined: room is null."_s);
    // Asking for room 7 again while joining it or in it does nothing. Asking for 8 leaves 7 first,
    // because RequestJoin refuses in any state but Disconnected.
    if (isInSession() && roomId == room->Id) return;
    if (_currentState != VoiceState::Disconnected) Leave();
    RequestJoin(room);
}

void MediaStreamController::HandleVoiceJoinInfo(const ObjectForSend& message) {
    const auto& response = message.response;
    // The log gets the length of the payload and not its text, which carries the token.
    const qsizetype length = message.objectData.isEmpty() ? 0 : message.objectData[0].size();
    log(u"[MediaStream][Join] todo=%1 responseId=%2 title=%3 payloads=%4 firstChars=%5"_s.arg(message.todo)
            .arg(response ? QString::number(response->id) : QString(),
                 response && !response->title.isNull() ? response->title : u"<null>"_s)
            .arg(message.objectData.size())
            .arg(length));
    // Drops an answer that comes after leaving or after the deadline, as well as a second answer
    // to the same request.
    if (_leaveRequested || _currentState != VoiceState::RequestingJoinInfo)
        return log(u"[MediaStream] Ignoring VoiceJoinInfo (leave=%1 state=%2)."_s.arg(nameOf(_leaveRequested),
                                                                                      textOf(_currentState)));
    // A payload that cannot be read ends the join at once instead of leaving it to wait for the
    // deadline.
    try {
        takeJoinInfo(message);
    } catch (const std::exception& problem) {
        FailJoin(QString::fromUtf8(problem.what()));
    }
}

void MediaStreamController::takeJoinInfo(const ObjectForSend& message) {
    const QString payload = message.objectData.isEmpty() ? QString() : message.objectData[0];
    // An answer without a response part is judged by its payload alone.
    if (message.response && message.response->id != 200) {
        QString why = message.response->title;
        if (why.isNull()) why = u"Server error (%1)"_s.arg(message.response->id);
        // The most exact reason wins. With id 403, no title and no details it reads "Server error
        // (403)"; an error "Full" with code "X" in the payload turns it into "Full (X)".
        if (const auto details = Serializer::TryDeserialize<VoiceErrorResponse>(payload);
            details && !details->error.isEmpty())
            why = details->error + u" ("_s + details->code + u')';
        why = masked(why);
        error(u"[MediaStream] Join rejected: "_s + why);
        SetState(VoiceState::Disconnected);
        emit OnVoiceError(why);
        return;
    }
    if (message.objectData.isEmpty()) return FailJoin(u"No VoiceJoinInfo data"_s);
    const auto info = Serializer::Deserialize<std::optional<VoiceJoinInfo>>(payload);
    if (!info || info->url.isEmpty() || info->token.isEmpty())
        return FailJoin(u"Invalid VoiceJoinInfo (urlEmpty=%1 tokenEmpty=%2 firstChars=%3)"_s
                            .arg(nameOf(!info || info->url.isEmpty()), nameOf(!info || info->token.isEmpty()))
                            .arg(payload.size()));
    setSessionToken(info->token);
    // The state stays as it is, so the right ticket can still come before the deadline. If room 7
    // was asked for, a ticket for 5 is ignored, while one with room 0 names no room and is taken.
    if (info->roomId && info->roomId != roomId)
        return log(u"[MediaStream] Ignoring a ticket for room %1, asked for before."_s.arg(info->roomId));
    LogVoiceJoinInfo(*info);
    ConnectToMediaServer(*info);
}

void MediaStreamController::ConnectToMediaServer(const VoiceJoinInfo& info) {
    if (_leaveRequested) {
        log(u"[MediaStream] Skip Connect — leave already requested."_s);
        return SetState(VoiceState::Disconnected);
    }
    // onRoomDisconnected keeps its room, so an old one can still be here at the next join.
    if (_mediaRoom) {
        warn(u"[MediaStream] A room connection exists — torn down first."_s);
        DisconnectMediaRoom();
    }
    _joinDeadline = host::unscaledNow() + joinPatienceSeconds;
    SetState(VoiceState::Connecting);
    if (_currentState != VoiceState::Connecting) return; // a listener left
    try {
        // makeRoom, if set, supplies another kind of room; otherwise it is the relay's.
        _mediaRoom.reset(makeRoom ? makeRoom() : new RelayRoom);
        // Connected before the routine starts, so that no signal of the room is missed.
        joinRoomEvents();
        _connectRoutine = startRoutine(ConnectRoutine(info));
    } catch (const std::exception& problem) {
        const QString why = u"Connect setup threw: %1: %2"_s.arg(QString::fromLatin1(typeid(problem).name()),
                                                                 QString::fromUtf8(problem.what()));
        error(u"[MediaStream][Connect] "_s + why);
        FailJoin(why);
    }
}

void MediaStreamController::joinRoomEvents() {
    // Each connection has `this` as its receiver, so a single disconnect(this) on the room cuts
    // them all.
    AudioRoom* room = _mediaRoom.get();
    connect(room, &AudioRoom::trackSubscribed, this,
            [this](const auto& track, const auto&, const auto& participant) {
                log(u"[MediaStream] Track subscribed."_s);
                BindRemoteAudio(track, participant->identity);
            });
    connect(room, &AudioRoom::trackUnsubscribed, this,
            [this](const auto&, const auto&, const auto& participant) {
                RemoveRemoteAudio(participant->identity);
            });
    connect(room, &AudioRoom::trackPublished, this, [this](const auto& publication, const auto& participant) {
        TryBindRemotePublication(publication, participant->identity, true);
    });
    connect(room, &AudioRoom::connected, this, &MediaStreamController::onRoomConnected);
    connect(room, &AudioRoom::disconnected, this, &MediaStreamController::onRoomDisconnected);
    connect(room, &AudioRoom::connectionStateChanged, this, &MediaStreamController::onRoomState);
    connect(room, &AudioRoom::reconnecting, this, [this] {
        // RelayRoom reports the state change first, so this often repeats what onRoomState did;
        // SetState ignores the repetition.
        SetState(VoiceState::Reconnecting);
        log(u"[MediaStream] Reconnecting…"_s);
    });
    connect(room, &AudioRoom::reconnected, this, &MediaStreamController::onRoomReconnected);
    connect(room, &AudioRoom::participantDisconnected, this,
            &MediaStreamController::onParticipantDisconnected);
    connect(room, &AudioRoom::participantConnected, this, &MediaStreamController::onParticipantConnected);
}

void MediaStreamController::logConnectStart(const VoiceJoinInfo& info, const QString& url) const {
    // Without an audio instance the log shows zero microphones and no listener.
    host::Audio* audio = host::Audio::instance();
    const auto devices = audio ? audio->microphone().devices().size() : 0;
    log(u"[MediaStream][Connect] start rawUrl="_s + bare(info.url) + u" normalized="_s + DescribeUrl(url) +
        u' ' + DescribeJoinToken(info.token) + u" sdk="_s + _mediaRoom->library() + u' ' +
        u"platform=%1 engine=%2 reach=%3 "_s.arg(appDevice().info->facts().platform,
                                                 QString::fromLatin1(qVersion()), reach()) +
        u"micDevices=%1 forceListenOnly=%2 "_s.arg(devices).arg(nameOf(forceListenOnly)) +
        u"hasAudioListener=%1 listenerPause=%2 "_s.arg(nameOf(audio), nameOf(false)) + u"syncContext="_s +
        DescribeSyncContext() + u' ' + DescribeClientNativeState());
}

host::Routine MediaStreamController::ConnectRoutine(VoiceJoinInfo info) {
    // `info` is taken by value, because a reference would not outlive the caller once the routine
    // waits. The grants are stored before the signal and before ApplyMicState and
    // ApplyRemotePlayback use them.
    _participantIdentity = info.identity;
    _canPublish = info.canPublish;
    _canSubscribe = info.canSubscribe;
    emit OnGrantsChanged(_canPublish, _canSubscribe);
    if (!_mediaRoom) co_return; // a listener left
    const QString url = NormalizeMediaServerUrl(info.url);
    if (url.isEmpty()) {
        FailJoin(u"The media server URL is empty after normalising"_s);
        co_return;
    }
    // From here elapsed() counts, for the log lines of this connection.
    _connectStartedUnscaled = host::unscaledNow();
    logConnectStart(info, url);
    ApplyMicState();
    ApplyRemotePlayback(_canSubscribe);

    const AudioRoomOptions options{.autoSubscribe = true, .dynacast = true, .adaptiveStream = true};
    log(u"[MediaStream][Connect] options autoSubscribe=True dynacast=True adaptiveStream=True"_s);
    if (!info.iceServers.isEmpty())
        log(u"[MediaStream] Server sent %1 ICE server(s); using token-embedded TURN."_s.arg(
            info.iceServers.size()));
    const AudioRoomOperationPtr operation = _mediaRoom->connectTo(url, info.token, options);
    log(u"[MediaStream][Connect] yield "_s + (operation ? u"AudioRoomOperation"_s : u"null"_s));
    // The copy of the pointer keeps the operation alive even if the room is gone by then. A null
    // operation counts as done.
    const auto isDone = [operation] { return !operation || operation->isDone(); };
    // An operation may be done already, as when RelayRoom refuses an address, and then there is no
    // wait.
    if (!isDone()) co_await host::until(isDone);

    const bool isFailed = IsYieldError(operation.get());
    log(u"[MediaStream][Connect] yield done %1s isError=%2 leave=%3 "_s.arg(
            seconds(elapsed()), nameOf(isFailed), nameOf(_leaveRequested)) +
        u"state=%1 roomState=%2"_s.arg(textOf(_currentState), DescribeRoomConnectionState()));
    // Comes before the test for failure: Leave closes the room, which fails a waiting operation,
    // and a wanted end must not be reported as an error.
    if (_leaveRequested) {
        warn(u"[MediaStream][Connect] aborted: Leave requested during Connect (%1s)."_s.arg(
            seconds(elapsed())));
        DisconnectMediaRoom();
        SetState(VoiceState::Disconnected);
        co_return;
    }
    if (isFailed) {
        FailJoin(u"Connecting to the audio room failed: url="_s + bare(url) + u' ' + DescribeUrl(url) +
                 u" sdk="_s + DescribeYieldError(operation.get()));
        co_return;
    }
    log(u"[MediaStream][Connect] instruction OK state="_s + textOf(_currentState));
    // Connected, and lost again before this routine's turn
    if (_currentState == VoiceState::Disconnected) co_return;
    // onRoomConnected has normally set the state by now. If the room never sent that signal,
    // listeners still get their OnVoiceConnected here.
    if (!isInRoom()) {
        warn(
            u"[MediaStream][Connect] Connected event missing after yield (state=%1) — promoting to Connected."_s
                .arg(textOf(_currentState)));
        SetState(VoiceState::Connected);
        emit OnVoiceConnected();
    }
    // Repeated after the wait, since the state or the grants may have changed meanwhile.
    ApplyMicState();
    ApplyRemotePlayback(_canSubscribe);
    ReconcileRemoteAudio(u"connect-yield"_s);
    StartLateJoinRemoteRetry();
}

void MediaStreamController::FailJoin(const QString& message) {
    const QString why = masked(message);
    error(u"[MediaStream][Connect] FAIL after %1s state=%2 leave=%3 %4"_s.arg(
        seconds(elapsed()), textOf(_currentState), nameOf(_leaveRequested), why));
    _connectRoutine.stop();
    // The room goes first with its signals cut, so listeners hear OnVoiceError and no
    // OnVoiceDisconnected. By then the state is Disconnected, and they may ask to join again at
    // once.
    DisconnectMediaRoom();
    SetState(VoiceState::Disconnected);
    emit OnVoiceError(why);
}

// What the room tells

void MediaStreamController::onRoomConnected() {
    // onRoomState may have set this already, as RelayRoom reports the state before it emits
    // connected. OnVoiceConnected is left to this place, so it is not sent twice.
    SetState(VoiceState::Connected);
    emit OnVoiceConnected();
    ApplyMicState();
    ApplyRemotePlayback(_canSubscribe);
    log(u"[MediaStream][Connect] Connected event after %1s publish=%2 subscribe=%3 roomState=%4"_s.arg(
        seconds(elapsed()), nameOf(_canPublish), nameOf(_canSubscribe), DescribeRoomConnectionState()));
    ReconcileRemoteAudio(u"connected"_s);
    StartLateJoinRemoteRetry();
}

void MediaStreamController::onRoomDisconnected() {
    // The room stays, so that leaving still tells the server
    if (_currentState != VoiceState::Disconnected) {
        // The room tells of its end both by state and by this signal. Whichever comes first
        // changes the state, so OnVoiceDisconnected goes out once.
        SetState(VoiceState::Disconnected);
        emit OnVoiceDisconnected();
    }
    log(u"[MediaStream][Connect] Disconnected event after %1s state=%2 leave=%3 %4"_s.arg(
        seconds(elapsed()), textOf(_currentState), nameOf(_leaveRequested), DescribeRoomConnectionState()));
}

void MediaStreamController::onRoomReconnected() {
    // A return is no new join: listeners learn of it through OnVoiceStateChanged, without another
    // OnVoiceConnected.
    SetState(VoiceState::Connected);
    _boundExistingRemotes = false;
    ApplyMicState();
    ApplyRemotePlayback(_canSubscribe);
    log(u"[MediaStream] Reconnected — grants re-applied."_s);
    ReconcileRemoteAudio(u"reconnected"_s);
    StartLateJoinRemoteRetry();
}

void MediaStreamController::onRoomState(AudioRoom::ConnectionState state) {
    // Kept because SetState, or a listener it calls, changes _currentState; the log line at the
    // end compares the two.
    const VoiceState before = _currentState;
    switch (state) {
    case AudioRoom::ConnectionState::Reconnecting:
        SetState(VoiceState::Reconnecting);
        break;
    case AudioRoom::ConnectionState::Connected:
        if (before == VoiceState::Connected) break;
        SetState(VoiceState::Connected);
        ApplyMicState();
        ReconcileRemoteAudio(u"connection-state"_s);
        StartLateJoinRemoteRetry();
        break;
    case AudioRoom::ConnectionState::Disconnected:
        // Only an end that comes from the room gets here, since DisconnectMediaRoom cuts the
        // signals before closing.
        if (before == VoiceState::Disconnected) break;
        SetState(VoiceState::Disconnected);
        emit OnVoiceDisconnected();
    }
    if (_currentState != before)
        log(u"[MediaStream][Connect] ConnectionState=%1 %2->%3 elapsed=%4s"_s.arg(
            textOf(state), textOf(before), textOf(_currentState), seconds(elapsed())));
}

void MediaStreamController::HandleVoicePolicyUpdated(const ObjectForSend& message) {
    if (message.objectData.isEmpty()) return;
    try {
        const auto notice = Serializer::Deserialize<std::optional<VoicePolicyNotify>>(message.objectData[0]);
        // A notice without a room number is taken to mean the current one; one for another room is
        // ignored.
        if (!notice || (notice->roomId && notice->roomId != roomId)) return;
        log(u"[MediaStream] Policy phase=%1 publish=%2 subscribe=%3"_s.arg(
            notice->phase, nameOf(notice->canPublish), nameOf(notice->canSubscribe)));
        // Returns before the phase and grants are stored, so a shutdown shows as a leave and not
        // as a new phase.
        if (notice->phase.compare(u"ServerShutdown"_s, Qt::CaseInsensitive) == 0) return Leave();
        // All three values are stored before the first signal, so a listener to either one sees a
        // matching set.
        _currentPhase = notice->phase;
        _canPublish = notice->canPublish;
        _canSubscribe = notice->canSubscribe;
        emit OnPhaseChanged(_currentPhase);
        emit OnGrantsChanged(_canPublish, _canSubscribe);
        ApplyMicState();
        ApplyRemotePlayback(_canSubscribe);
    } catch (const std::exception& problem) {
        error(u"[MediaStream] Policy error: "_s + QString::fromUtf8(problem.what()));
    }
}

// Leaving

void MediaStreamController::EnsureLeft() {
    // The state alone is not enough: after the relay ends a session it is Disconnected while the
    // room is still kept.
    if (_currentState != VoiceState::Disconnected || _localMicGo || _micSource || _mediaRoom) Leave();
}

void MediaStreamController::Leave() {
    const VoiceState before = _currentState;
    // With nothing open and nothing joined there is no one to tell, so neither a request nor a
    // signal is sent.
    if (!_localMicGo && !_micSource && !_mediaRoom && before == VoiceState::Disconnected) return;
    // Stops a listener that calls Leave again from within the state change below.
    if (_leaveRequested && before != VoiceState::Disconnected) return;
    // Set before anything is torn down, so that a ConnectRoutine still waiting sees on waking that
    // its end was wanted.
    _leaveRequested = true;
    SetState(VoiceState::Disconnecting);
    DisconnectMediaRoom();
    // Sent while the state is still Disconnecting, so no listener can start a new join before the
    // server is told.
    SendLeaveRequest();
    SetState(VoiceState::Disconnected);
    emit OnVoiceDisconnected();
    log(u"[MediaStream] Left voice room (was %1)."_s.arg(textOf(before)));
}

void MediaStreamController::SendLeaveRequest() {
    if (!SocketServiceLocator::IsRegistered()) return;
    try {
        // A failed send is only logged, so Leave still reaches Disconnected.
        send(TodoEnum::LeaveVoiceRoom);
    } catch (const std::exception& problem) {
        warn(u"[MediaStream] Leave send error: "_s + QString::fromUtf8(problem.what()));
    }
}

void MediaStreamController::Reconnect() {
    // Unlike Leave, this sends the server no LeaveVoiceRoom; the same room is simply asked for
    // again.
    if (_currentState == VoiceState::Connecting || isInRoom()) DisconnectMediaRoom();
    _connectRoutine.stop();
    // RequestJoin refuses in any other state.
    SetState(VoiceState::Disconnected);
    _leaveRequested = false;
    RequestJoin(roomId, gameId);
}

void MediaStreamController::DisconnectMediaRoom() {
    // _connectRoutine is not in this list because that routine calls this method itself; FailJoin
    // and Reconnect stop it on their own. Each member is emptied before its routine is stopped.
    for (host::RoutineHandle* routine :
         {&_permissionRoutine, &_publishRoutine, &_lateJoinRetryRoutine, &_sceneLoadRecoverRoutine})
        std::exchange(*routine, {}).stop();
    // The room goes before the sounds, so that no late track is bound while they are being
    // dropped.
    SafeDisposeRoom();
    StopLocalCapture();
    dropRemoteAudio();
}

void MediaStreamController::SafeDisposeRoom() {
    if (!_mediaRoom) return;
    // Cut before closing, so that closing on purpose does not come back as onRoomDisconnected.
    _mediaRoom->disconnect(this);
    try {
        _mediaRoom->disconnectFromRoom();
    } catch (const std::exception& problem) {
        warn(u"[MediaStream] Room dispose: "_s + QString::fromUtf8(problem.what()));
    }
    // Reached after an exception too, so the room is gone either way.
    _mediaRoom.reset();
}

// State

void MediaStreamController::SetState(VoiceState state) {
    // The state is stored before listeners run, and a repeated state tells them nothing.
    if (std::exchange(_currentState, state) == state) return;
    // However a session ends, the microphone must not stay open
    if (!isInSession()) StopLocalCapture();
    if (state == VoiceState::Reconnecting) emit OnVoiceReconnecting();
    // A listener may call Leave here, so the state can differ once SetState returns;
    // ConnectToMediaServer checks for that.
    emit OnVoiceStateChanged(state);
}

bool MediaStreamController::isInSession() const {
    // Waiting for a ticket, connecting and reconnecting count as being in a session too.
    return _currentState != VoiceState::Disconnected && _currentState != VoiceState::Disconnecting;
}

double MediaStreamController::elapsed() const {
    // Zero until a first connection was started; afterwards it counts from the latest start.
    return _connectStartedUnscaled > 0 ? host::unscaledNow() - _connectStartedUnscaled : 0;
}

QString MediaStreamController::DescribeRoomConnectionState() const {
    return _mediaRoom ? textOf(_mediaRoom->connectionState()) : u"room=null"_s;
}

QString MediaStreamController::DescribeClientNativeState() const {
    if (!_mediaRoom) return u"ffi=?"_s;
    // For a RelayRoom this is whether the voice thread runs or has finished, and the event
    // dispatcher of the room's own thread.
    const AudioRoom::Engine engine = _mediaRoom->engine();
    return u"ffiInit=%1 ffiDisposed=%2 "_s.arg(nameOf(engine.isRunning), nameOf(engine.isEnded)) +
           u"ffiContext="_s + (engine.context.isEmpty() ? u"null"_s : engine.context);
}

// Scene changes

host::SceneObject* MediaStreamController::VoiceRuntimeRoot() {
    host::SceneObject* persistent = host::Scenes::instance()->persistentRoot();
    host::SceneObject* root = persistent->child(u"VoiceRuntime"_s);
    if (!root) {
        root = new host::SceneObject(persistent);
        root->setObjectName(u"VoiceRuntime"_s);
    }
    // Done on each call, so a root that was switched off meanwhile works again.
    root->setActive(true);
    return root;
}

void MediaStreamController::PersistVoiceHost() {
    host::SceneObject* root = VoiceRuntimeRoot();
    // Moved only if it hangs elsewhere, so repeated calls leave it in place.
    if (object()->parentObject() != root) object()->setParentObject(root, true);
    object()->setActive(true);
}

void MediaStreamController::PersistRuntimeVoiceObject(host::SceneObject* object) {
    // Null is normal, as when no microphone or loopback object exists at the moment.
    if (!object) return;
    host::SceneObject* root = VoiceRuntimeRoot();
    if (object->parentObject() != root) object->setParentObject(root);
    object->setActive(true);
}

void MediaStreamController::PersistVoiceHostAndCapture(const QString& reason) {
    // Brings the component, the microphone, the loopback and the remote sources under one
    // persistent root, so that they do not hang on the scene being replaced.
    PersistVoiceHost();
    PersistRuntimeVoiceObject(_localMicGo);
    PersistRuntimeVoiceObject(_loopbackGo);
    for (const auto& [identity, source] : _remoteAudioSources)
        if (source) PersistRuntimeVoiceObject(source->object());
    log(u"[MediaStream] Persisted voice runtime ("_s + reason + u") mic="_s +
        (_localMicGo ? u"ok"_s : u"null"_s));
}

void MediaStreamController::PrepareForGameSceneLoad() {
    // Only moves the objects ahead of the load; the recovery starts once the scene is there.
    PersistVoiceHostAndCapture(u"PrepareForGameSceneLoad"_s);
}

void MediaStreamController::NotifyGameSceneActivated() {
    BeginCaptureRecoveryAfterSceneChange(u"gameSceneActivated"_s);
}

void MediaStreamController::OnSceneLoaded(const QString& name, host::LoadMode mode) {
    // Skips a duplicate, and a session that is over or being left, whose sound must not be
    // revived.
    if (theMediaStreamController != this || _leaveRequested || !isInSession()) return;
    PersistVoiceHostAndCapture(u"sceneLoaded:"_s + name);
    BeginCaptureRecoveryAfterSceneChange(
        u"sceneLoaded:%1:%2"_s.arg(name, mode == host::LoadMode::Single ? u"Single"_s : u"Additive"_s));
}

void MediaStreamController::BeginCaptureRecoveryAfterSceneChange(const QString& reason) {
    // Checked here again because NotifyGameSceneActivated comes without any test of its own.
    if (theMediaStreamController != this || _leaveRequested || !isInSession()) return;
    PersistVoiceHostAndCapture(reason);
    setEnabled(true);
    // One scene change can be reported twice, as loaded and as activated. The later report
    // restarts the wait, so recovery runs once if both come close together.
    _sceneLoadRecoverRoutine.stop();
    _sceneLoadRecoverRoutine = startRoutine([this, reason]() -> host::Routine {
        // Lets two frames and then 0.05 seconds of real time pass before the sound is touched.
        co_await host::nextFrame();
        co_await host::nextFrame();
        co_await host::realSeconds(0.05);
        // Emptied before the recovery, so that a call from there to DisconnectMediaRoom does not
        // stop the very routine that is running.
        _sceneLoadRecoverRoutine = {};
        RecoverVoiceAfterSceneChange(reason);
    });
}
