#pragma once

#include "Network/Api/WebApi/WebApiBase.h"

//! The players of the server that take empty seats.
class BotApi : public WebApiBase {
public:
    explicit BotApi(ApiContext app) : WebApiBase(std::move(app)) {}

    //! Null on failure.
    QCoro::Task<List<Bot>> GetAllBot();
};
