/*
 * Puts messages given to post into SocketManager's send buffer, from which a later frame writes
 * them while the socket is open.
 */
#pragma once

#include "Network/Socket/Old/SocketOnline/SocketManager.h"
#include "Network/Socket/Services/LobbyRequests.h"

//! The lobby's requests over the older connection. The app uses Network::SocketController.
class SocketController : public SocketManager, public Network::LobbyRequests {
    Q_OBJECT

public:
    explicit SocketController(UserDataSource userData) : LobbyRequests(std::move(userData)) {}

    void SendStreamCandidate(const ::StreamModel& streamModel, const RoomPtr& room) {
        request(TodoEnum::HandleStreamCandidate, room->GameId, InRoom, streamModel);
    }

protected:
    // An exit message is written at most once; others get up to 5 writes, at least 100 seconds
    // apart.
    void post(const ObjectForSend& message) override {
        SendRequest(message, message.code() == TodoEnum::PeresentExitRoom ? 1 : 5);
    }
};
