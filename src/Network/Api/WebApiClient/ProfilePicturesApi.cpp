#include "Network/Api/WebApiClient/ProfilePicturesApi.h"

#include "Core/Records/Api/Account.h"
#include "Network/Api/WebApiClient/ApiRoutes.h"

using host::CancellationToken;
using namespace Velk::Model::Profile;

QCoro::Task<ApiResult<List<ProfilePictureItem>>>
ProfilePicturesApi::GetGalleryAsync(const CancellationToken& ct) {
    return GetAsync<List<ProfilePictureItem>>(ApiRoutes::UsersV2MeProfilePictures, {.ct = ct});
}

QCoro::Task<ApiResult<ContentPurchaseResponse>>
ProfilePicturesApi::PurchaseAsync(int contentShopItemId, const CancellationToken& ct) {
    return PostAsync<ContentPurchaseResponse>(ApiRoutes::MarketContentPurchase,
                                              ContentPurchaseRequest{.contentShopItemId = contentShopItemId},
                                              {.ct = ct});
}

QCoro::Task<ApiResult<NoValue>> ProfilePicturesApi::EquipAsync(int profilePictureId,
                                                               const CancellationToken& ct) {
    return PutAsync<NoValue>(ApiRoutes::UsersV2Me, UpdateMeRequest{.profilePictureId = profilePictureId},
                             {.ct = ct});
}
