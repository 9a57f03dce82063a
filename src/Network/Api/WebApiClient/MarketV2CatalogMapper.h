#pragma once

#include "Core/Records/Api/Market.h"

//! Turns the market catalogue of the server into the one that the shop screens use.
struct MarketV2CatalogMapper {
    //! One row for each currency pack and market that sells it. A pack lacks nothing that its shop row has;
    //! shop rows without a pack make rows of their own.
    static MarketConfig ToMarketConfig(const MarketV2ConfigResponse& reply);
};
