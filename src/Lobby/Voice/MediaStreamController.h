#pragma once

#include "Core/App/SceneManage.h"
#include "Core/Records/Room.h"
#include "Network/Socket/Observers/BaseSocketObserver.h"

//! The voice room of the game room that the user sits in: asks the server for access, joins the media server,
//! and leaves. One for the app.
class MediaStreamController : public Network::BaseSocketObserver {
    Q_OBJECT
    QML_ELEMENT

public:
    enum class VoiceState : qint32 {
        Disconnected = 0,
        RequestingJoinInfo = 1,
        Connecting = 2,
        Connected = 3,
        Reconnecting = 4,
        Disconnecting = 5,
    };
    Q_ENUM(VoiceState)

    using BaseSocketObserver::BaseSocketObserver;

    //! The app's controller, or null.
    static MediaStreamController* Resolve();

    VoiceState CurrentState() const { return _currentState; }
    void RequestJoin(qint64 room, int game = -1);
    void EnsureLeft();

private:
    VoiceState _currentState = VoiceState::Disconnected;
};
