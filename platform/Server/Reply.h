#pragma once

#include "Core/Records/Serializer.h"

#include <functional>

namespace platform {

//! An answer as it goes out. Handlers make one only for what is no JSON.
struct Reply {
    int status = 200;
    QByteArray contentType = "application/json; charset=utf-8";
    QByteArray body;
    QByteArray retryAfter = {};
    //! Makes the body where that takes long: on a thread of its own, while others are answered.
    std::function<QByteArray()> makeBody = {};

    static Reply empty() { return {.status = 204, .contentType = {}}; }
    template <class T>
    static Reply json(const T& value) {
        return {.body = Serializer::SerializeUtf8(value)};
    }
};

//! Thrown by a handler, it becomes the answer: the error status and body of the API. `code` is one of the
//! records' error codes, or 0; `message` may be shown to the user. Refuse before changing anything.
struct Refusal {
    int status;
    int code;
    QString message;
    int retryAfter = 0; //!< seconds until another try may succeed; 0: not told
};

} // namespace platform
