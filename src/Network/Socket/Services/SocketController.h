#pragma once

#include "Network/Socket/Services/LobbyRequests.h"

namespace Network {

//! The lobby's requests over the socket service, reliably. The app root holds one.
class SocketController final : public LobbyRequests {
public:
    using LobbyRequests::LobbyRequests;

    void QuickMatchWithLottery(const GamePtr& game, int chestId = 0) { quickMatch(game, chestId, true); }
    void StickerAction(const ::StickerAction& stickerAction, const RoomPtr& room);
    void SendStreamCandidate(const ::StreamModel& streamModel, const RoomPtr& room);

protected:
    void post(const ObjectForSend& message) override;
};

} // namespace Network
