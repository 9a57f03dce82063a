#pragma once

#include "Core/Records/Model/CoinMining.h"
#include "Network/Api/WebApi/WebApiBase.h"

//! The mine that fills with coins until it is emptied into the wallet.
class CoinMiningApi : public WebApiBase {
public:
    explicit CoinMiningApi(ApiContext app) : WebApiBase(std::move(app)) {}

    Result<Velk::Model::CoinMining::CoinMiningState>
    GetCoinMiningAsync(const host::CancellationToken& ct = {});
    Result<Velk::Model::CoinMining::CoinMiningState>
    ClaimCoinMiningAsync(const host::CancellationToken& ct = {});
};
