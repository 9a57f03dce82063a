#include "Network/Socket/Services/SocketController.h"

#include "Network/Socket/Services/SocketService.h"

namespace Network {

void SocketController::StickerAction(const ::StickerAction& stickerAction, const RoomPtr& room) {
    request(TodoEnum::GamesSticker, room->GameId, InGame, stickerAction);
}

void SocketController::SendStreamCandidate(const ::StreamModel& streamModel, const RoomPtr& room) {
    // Peers expect the null members of this one
    post(envelope(TodoEnum::HandleStreamCandidate, room->GameId, InRoom).addData(streamModel));
}

void SocketController::post(const ObjectForSend& message) { SocketService::Instance().Send(message); }

} // namespace Network
