#pragma once

#include "Core/Records/ObjectForSend.h"
#include "Core/Records/Room.h"

//! A message of the server about rooms and the people in them.
inline ObjectForSend
roomMessage(ObjectForSend::TodoEnum todo, const List<std::shared_ptr<Room>>& rooms,
            const List<std::shared_ptr<Present>>& presents = List<std::shared_ptr<Present>>::emptyList()) {
    ObjectForSend message(todo);
    message.addPayload(Serializer::Serialize(rooms), "Room");
    message.addPayload(Serializer::Serialize(presents), "Present");
    return message;
}

inline std::shared_ptr<Room> roomOf(Room room) { return std::make_shared<Room>(std::move(room)); }
inline std::shared_ptr<Present> presentOf(Present present) {
    return std::make_shared<Present>(std::move(present));
}
