#pragma once

#include "Core/Records/Api/Account.h"
#include "Network/Api/WebApi/WebApiBase.h"

//! Where the signed-in user is.
class RoomApi : public WebApiBase {
public:
    explicit RoomApi(ApiContext app) : WebApiBase(std::move(app)) {}

    Result<CurrentRoomResponse> GetCurrentAsync(const host::CancellationToken& ct = {});
};
