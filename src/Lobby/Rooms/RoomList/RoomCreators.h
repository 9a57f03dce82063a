#pragma once

#include "Core/Records/User.h"
#include "Host/Tasks/Completion.h"
#include "Host/Tasks/RealTime.h"

#include <functional>
#include <map>

//! Looks up the people on room cards. Cards that ask for the same one share a request, and its answer is good
//! for some seconds, since every change of a room brings the whole list anew.
class RoomCreators {
public:
    using Request = std::function<QCoro::Task<std::shared_ptr<User>>(int)>;
    explicit RoomCreators(Request request) : m_request(std::move(request)) {}

    host::Completion<std::shared_ptr<User>> find(int userId);

    static constexpr std::chrono::seconds goodFor{10};

private:
    struct Answer {
        host::Completion<std::shared_ptr<User>> user;
        host::RealTime::Duration askedAt;
    };
    const Request m_request;
    std::map<int, Answer> m_answers;
};
