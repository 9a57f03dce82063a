#pragma once

#include "Core/Records/VelkRelease.h"
#include "Network/Api/WebApi/WebApiBase.h"

//! Whether there is a server, and which version of the app it wants.
class AppApi : public WebApiBase {
public:
    explicit AppApi(ApiContext app) : WebApiBase(std::move(app)) {}

    QCoro::Task<std::optional<VelkRelease>> GetVelkRelease();
    QCoro::Task<bool> CheckInternetConnectionAsync(host::CancellationToken ct = {});
};
