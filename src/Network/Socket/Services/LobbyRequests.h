#pragma once

#include "Core/Records/Message.h"
#include "Core/Records/ObjectForSend.h"
#include "Core/Records/UserData.h"

#include <functional>

namespace Network {

//! Builds the client's requests about rooms, seats, quick matches and voice rooms. The answers come as
//! messages through the observer registry. Rooms, games and presents must not be null where nothing else is
//! said.
class LobbyRequests {
public:
    using RoomPtr = std::shared_ptr<::Room>;
    using PresentPtr = std::shared_ptr<::Present>;
    using GamePtr = std::shared_ptr<::Game>;
    using UserDataSource = std::function<std::shared_ptr<::UserData>()>;

    explicit LobbyRequests(UserDataSource userData) : m_userData(std::move(userData)) {}
    virtual ~LobbyRequests() = default;

    void GetRunningGameRoom(int gameId);
    void GetRunningGameRoom(const RoomPtr& room);
    void GetRoom(int gameId);
    void GetRoom(const RoomPtr& room);
    //! The server sets id and creator: they are taken out of the given room. Ignores a null room.
    void CreateRoom(const RoomPtr& room);
    void CreatePresent(const RoomPtr& room);
    //! Without a present, for the signed-in user.
    void ExitRoom(const RoomPtr& room, const PresentPtr& present = nullptr);

    void PresentSeatDown(const RoomPtr& room, const PresentPtr& present);
    void PresentSeatUp(const RoomPtr& room, const PresentPtr& present);
    void PresentReady(const RoomPtr& room, const PresentPtr& present);
    void PresentNotReady(const RoomPtr& room, const PresentPtr& present);

    void AddBot(const RoomPtr& room, const PresentPtr& present, int userId);
    void RemoveBot(const RoomPtr& room, const PresentPtr& present, int userId);
    void FillFulBot(const RoomPtr& room, const PresentPtr& present);

    void QuickMatch(const GamePtr& game, int chestId = 0);
    void QuickMatchCancel(const GamePtr& game, const PresentPtr& present);

    void JoinRunningGameAsViewer(const RoomPtr& room);
    void ExitRoomAsViewer(const RoomPtr& room);
    void ChatInGameAction(::Message& message, const RoomPtr& room);

    void GetStreamRoom(const RoomPtr& room);
    void JoinStreamRoom(const RoomPtr& room);
    void LeftStreamRoom(const RoomPtr& room);
    void SendStreamOffer(const ::StreamModel& streamModel, const RoomPtr& room);
    void SendStreamAnswer(const ::StreamModel& streamModel, const RoomPtr& room);

protected:
    using TodoEnum = ObjectForSend::TodoEnum;
    //! Where the sender is, as the last digits of the location code.
    enum Location { InRoom = 1, Watching = 2, InGame = 10 };

    virtual void post(const ObjectForSend& message) = 0;

    static ObjectForSend envelope(TodoEnum code, int gameId, Location location);
    template <class... Payloads>
    void request(TodoEnum code, int gameId, Location location, const Payloads&... payloads) {
        ObjectForSend message = envelope(code, gameId, location);
        (message.addPayload(Serializer::Serialize(payloads), ObjectForSend::typeName<Payloads>()), ...);
        post(message);
    }
    void quickMatch(const GamePtr& game, int chestId, bool isLottery);

private:
    //! The signed-in user's place in a room.
    ::Present ownPresent(qint64 roomId = 0) const;
    ::Present ownFreePresent(qint64 roomId = 0) const;

    const UserDataSource m_userData;
};

} // namespace Network
