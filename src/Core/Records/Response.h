#pragma once

#include "Core/Records/User.h"

//! A server's reply or error, as message envelopes carry it.
struct Response {
    Q_GADGET
    FIELD(int, id) = 0;    //!< 0 none
    FIELD(QString, title); //!< shown to the user
    FIELD(QString, description);
    FIELD(QString, help);
    FIELD(std::optional<DateTime>, dateTime);
    FIELD(std::shared_ptr<::User>, user);
};
