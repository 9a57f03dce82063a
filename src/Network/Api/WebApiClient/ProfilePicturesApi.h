#pragma once

#include "Core/Records/Api/Market.h"
#include "Core/Records/Model/Profile.h"
#include "Network/Api/WebApi/WebApiBase.h"

//! The gallery of profile pictures: buying one for a main unit and wearing it.
class ProfilePicturesApi : public WebApiBase {
public:
    explicit ProfilePicturesApi(ApiContext app) : WebApiBase(std::move(app)) {}

    Result<List<Velk::Model::Profile::ProfilePictureItem>>
    GetGalleryAsync(const host::CancellationToken& ct = {});
    Result<ContentPurchaseResponse> PurchaseAsync(int contentShopItemId,
                                                  const host::CancellationToken& ct = {});
    Result<NoValue> EquipAsync(int profilePictureId, const host::CancellationToken& ct = {});
};
