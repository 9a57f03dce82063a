#include "Lobby/Rooms/RoomList/RoomCreators.h"

#include "Host/Tasks/Detach.h"

host::Completion<std::shared_ptr<User>> RoomCreators::find(int userId) {
    const auto now = host::RealTime::now();
    std::erase_if(m_answers, [now](const auto& entry) { return now - entry.second.askedAt > goodFor; });
    auto known = m_answers.find(userId);
    if (known == m_answers.end())
        known = m_answers.emplace(userId, Answer{host::share(m_request(userId)), now}).first;
    return known->second.user;
}
