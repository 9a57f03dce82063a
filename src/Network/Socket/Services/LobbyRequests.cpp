#include "Network/Socket/Services/LobbyRequests.h"

#include "Logging/VelkLog.h"

namespace Network {

//! The chair of somebody who has none.
static constexpr quint8 NoChair = 255;

ObjectForSend LobbyRequests::envelope(TodoEnum code, int gameId, Location location) {
    ObjectForSend message;
    message.todo = int(code);
    message.state = {MessageCodes::locationOf(gameId, location)};
    return message;
}

::Present LobbyRequests::ownPresent(qint64 roomId) const {
    const auto data = m_userData();
    ::Present present;
    present.RoomId = roomId;
    present.UserId = data && data->user ? data->user->Id : 0;
    return present;
}

::Present LobbyRequests::ownFreePresent(qint64 roomId) const {
    ::Present present = ownPresent(roomId);
    present.ChairNumber = NoChair;
    present.IsSeat = false;
    present.IsReady = false;
    return present;
}

void LobbyRequests::GetRunningGameRoom(int gameId) {
    request(TodoEnum::GetRoomPeresentUserViewer, gameId, Watching);
}
void LobbyRequests::GetRunningGameRoom(const RoomPtr& room) {
    request(TodoEnum::GetRunningGameRoom, room->GameId, Watching, *room);
}
void LobbyRequests::GetRoom(int gameId) { request(TodoEnum::GetRoomPeresentUser, gameId, InRoom); }
void LobbyRequests::GetRoom(const RoomPtr& room) {
    request(TodoEnum::GetRunningGameRoom, room->GameId, InRoom, *room);
}

void LobbyRequests::CreateRoom(const RoomPtr& room) {
    if (!room) return;
    room->Id = 0;
    room->CreatorUser = nullptr;
    request(TodoEnum::CreateRoom, room->GameId, InRoom, *room, ownFreePresent());
}
void LobbyRequests::CreatePresent(const RoomPtr& room) {
    request(TodoEnum::CreatePresent, room->GameId, InRoom, ownFreePresent(room->Id));
}
void LobbyRequests::ExitRoom(const RoomPtr& room, const PresentPtr& present) {
    request(TodoEnum::PeresentExitRoom, room->GameId, InRoom, present ? *present : ownPresent(room->Id));
}

void LobbyRequests::PresentSeatDown(const RoomPtr& room, const PresentPtr& present) {
    request(TodoEnum::PresentSeatTrue, room->GameId, InRoom, *present);
}
void LobbyRequests::PresentSeatUp(const RoomPtr& room, const PresentPtr& present) {
    request(TodoEnum::PresentSeatFalse, room->GameId, InRoom, *present);
}
void LobbyRequests::PresentReady(const RoomPtr& room, const PresentPtr& present) {
    request(TodoEnum::PresentReadyTrue, room->GameId, InRoom, *present);
}
void LobbyRequests::PresentNotReady(const RoomPtr& room, const PresentPtr& present) {
    request(TodoEnum::PresentReadyFalse, room->GameId, InRoom, *present);
}

void LobbyRequests::AddBot(const RoomPtr& room, const PresentPtr& present, int userId) {
    request(TodoEnum::AdminSitRobot, room->GameId, InRoom, *present, userId);
}
void LobbyRequests::RemoveBot(const RoomPtr& room, const PresentPtr& present, int userId) {
    request(TodoEnum::AdminGetUpRobot, room->GameId, InRoom, *present, userId);
}
void LobbyRequests::FillFulBot(const RoomPtr& room, const PresentPtr& present) {
    request(TodoEnum::FillFullRobot, room->GameId, InRoom, *present);
}

void LobbyRequests::QuickMatch(const GamePtr& game, int chestId) { quickMatch(game, chestId, false); }

void LobbyRequests::quickMatch(const GamePtr& game, int chestId, bool isLottery) {
    const auto data = m_userData();
    if (!data || !data->RoomDefaultsOf(game->Id)) {
        VelkLog::Error(
            QStringLiteral("[SocketController] No room defaults for game %1: no quick match.").arg(game->Id));
        return;
    }
    const RoomPtr room = ::Room::CreateRoom(*game, *data);
    room->ChestId = chestId;
    ::Present present = ownPresent();
    if (isLottery) present.IsLottery = true;
    request(TodoEnum::QuickMatchRequest, game->Id, InRoom, *room, present);
}
void LobbyRequests::QuickMatchCancel(const GamePtr& game, const PresentPtr& present) {
    request(TodoEnum::CancelQuickMatchRequest, game->Id, InRoom, *present);
}

void LobbyRequests::JoinRunningGameAsViewer(const RoomPtr& room) {
    request(TodoEnum::EnterViewerPresent, room->GameId, InRoom, ownPresent(room->Id));
}
void LobbyRequests::ExitRoomAsViewer(const RoomPtr& room) {
    request(TodoEnum::ExitViewerPresent, room->GameId, InRoom, ownPresent(room->Id));
}
void LobbyRequests::ChatInGameAction(::Message& message, const RoomPtr& room) {
    message.RoomId = room->Id;
    request(TodoEnum::AddMessage, room->GameId, InGame, message);
}

static ::StreamModel streamOf(const LobbyRequests::RoomPtr& room) {
    ::StreamModel model;
    model.roomId = room->Id;
    return model;
}
void LobbyRequests::GetStreamRoom(const RoomPtr& room) {
    request(TodoEnum::GetStreamRoom, room->GameId, InRoom, streamOf(room));
}
void LobbyRequests::JoinStreamRoom(const RoomPtr& room) {
    request(TodoEnum::JoinStreamRoom, room->GameId, InRoom, streamOf(room));
}
void LobbyRequests::LeftStreamRoom(const RoomPtr& room) {
    request(TodoEnum::LeftStreamRoom, room->GameId, InRoom, streamOf(room));
}
void LobbyRequests::SendStreamOffer(const ::StreamModel& streamModel, const RoomPtr& room) {
    request(TodoEnum::HandleStreamOffer, room->GameId, InRoom, streamModel);
}
void LobbyRequests::SendStreamAnswer(const ::StreamModel& streamModel, const RoomPtr& room) {
    request(TodoEnum::HandleStreamAnswer, room->GameId, InRoom, streamModel);
}

} // namespace Network
