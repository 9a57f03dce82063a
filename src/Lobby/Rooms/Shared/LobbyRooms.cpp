#include "Lobby/Rooms/Shared/LobbyRooms.h"

#include "Core/App/VelkManager.h"
#include "Core/Records/Helper.h"
#include "Core/Records/Utility.h"
#include "Games/Kit/Table.h"

namespace lobby {

std::optional<RoomUpdate> readRooms(const ObjectForSend& message) {
    if (message.objectData.size() < 2) return {};
    auto rooms = Serializer::TryDeserialize<List<std::shared_ptr<Room>>>(message.objectData[0]);
    auto presents = Serializer::TryDeserialize<List<std::shared_ptr<Present>>>(message.objectData[1]);
    if (!rooms || !presents) return {};
    rooms->removeAll(nullptr);
    presents->removeAll(nullptr);
    for (const auto& room : std::as_const(*rooms)) {
        room->Presents = List<std::shared_ptr<Present>>::emptyList();
        for (const auto& present : std::as_const(*presents))
            if (present->RoomId == room->Id) room->Presents.append(present);
    }
    return RoomUpdate{*std::move(rooms), *std::move(presents)};
}

bool isRoomNews(const ObjectForSend& message) {
    switch (message.code()) {
    case TodoEnum::GetGameRoomPeresentUser:
    case TodoEnum::GetRoomPeresentUser:
    case TodoEnum::UpdateRoom:
    case TodoEnum::CreatePresent:
    case TodoEnum::PresentSeatTrue:
    case TodoEnum::PresentSeatFalse:
    case TodoEnum::PresentReadyTrue:
    case TodoEnum::PresentReadyFalse:
    case TodoEnum::PeresentExitRoom:
    case TodoEnum::AdminSitRobot:
    case TodoEnum::AdminGetUpRobot:
    case TodoEnum::FillFullRobot:
        return true;
    default:
        return false;
    }
}

std::shared_ptr<Room> findRoom(const List<std::shared_ptr<Room>>& rooms, qint64 id) {
    for (const auto& room : rooms)
        if (room->Id == id) return room;
    return nullptr;
}

std::shared_ptr<Game> gameOf(const Room& room) {
    for (const auto& game : VelkManager::Instance()->userData->ServerGames)
        if (game && game->Id == room.GameId) return game;
    return nullptr;
}

std::shared_ptr<Game> activeGame() { return Table::game(); }

QString activeGameName() {
    const auto game = activeGame();
    return game ? game->Name : QString();
}

QString activeGameTitle() {
    const auto game = activeGame();
    return game ? Helper::GetFarsiGameName(game->Id) : QString();
}

int seatCount(const Room& room) { return Utility::MaxValueFromBinaryList(room.MaxPlayerNumber); }

bool isInRoom(const Present& present) {
    const auto &enter = present.EnterRoomDateTime, &exit = present.ExitRoomDateTime;
    return !exit || (enter && *enter > *exit);
}

bool isOutOfWaitingRoom(const Present& present) {
    const auto &enter = present.EnterRoomDateTime, &exit = present.ExitRoomDateTime;
    return !enter || (exit && *exit > *enter);
}

bool hasLeftForGood(const Present& present) {
    const auto &enter = present.EnterRoomDateTime, &exit = present.ExitRoomDateTime;
    return enter && exit && *exit > *enter;
}

bool hasEntered(const Present& present) {
    const auto &enter = present.EnterRoomDateTime, &exit = present.ExitRoomDateTime;
    return enter && (!exit || *enter > *exit);
}

} // namespace lobby
