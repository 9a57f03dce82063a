#include "Network/Api/WebApiClient/FriendApi.h"

#include "Network/Api/WebApiClient/ApiRoutes.h"

using namespace Velk::Model::Friend;
using host::CancellationToken;
using Cursor = std::optional<qint64>;

static int ClampSize(int size) {
    return size <= 0 ? FriendLimits::DefaultPageSize : std::min(size, FriendLimits::MaxPageSize);
}

static QString TruncateSearch(const QString& text) { return text.left(FriendLimits::SearchMaxLength); }

QCoro::Task<ApiResult<FriendListPage>> FriendApi::GetFriendsAsync(Cursor before, int size, bool favoritesOnly,
                                                                  const QString& search,
                                                                  const CancellationToken& ct) {
    return GetAsync<FriendListPage>(
        ApiRoutes::FriendsList(before, ClampSize(size), favoritesOnly, TruncateSearch(search)), {.ct = ct});
}

QCoro::Task<ApiResult<FriendRequestListPage>>
FriendApi::GetIncomingRequestsAsync(Cursor before, int size, const CancellationToken& ct) {
    return GetAsync<FriendRequestListPage>(ApiRoutes::FriendsIncoming(before, ClampSize(size)), {.ct = ct});
}

QCoro::Task<ApiResult<FriendRequestListPage>>
FriendApi::GetOutgoingRequestsAsync(Cursor before, int size, const CancellationToken& ct) {
    return GetAsync<FriendRequestListPage>(ApiRoutes::FriendsOutgoing(before, ClampSize(size)), {.ct = ct});
}

QCoro::Task<ApiResult<BlockedUserListPage>> FriendApi::GetBlockedAsync(Cursor before, int size,
                                                                       const CancellationToken& ct) {
    return GetAsync<BlockedUserListPage>(ApiRoutes::FriendsBlocked(before, ClampSize(size)), {.ct = ct});
}

QCoro::Task<ApiResult<FriendSummaryDto>> FriendApi::GetSummaryAsync(const CancellationToken& ct) {
    return GetAsync<FriendSummaryDto>(ApiRoutes::FriendsSummary(), {.ct = ct});
}

QCoro::Task<ApiResult<UserSearchListPage>>
FriendApi::SearchUsersAsync(const QString& query, Cursor before, int size, const CancellationToken& ct) {
    return GetAsync<UserSearchListPage>(
        ApiRoutes::FriendsSearch(TruncateSearch(query), before, ClampSize(size)), {.ct = ct});
}

QCoro::Task<ApiResult<RelationshipDto>> FriendApi::GetRelationshipAsync(int userId,
                                                                        const CancellationToken& ct) {
    return GetAsync<RelationshipDto>(ApiRoutes::FriendsRelationship(userId), {.ct = ct});
}

QCoro::Task<ApiResult<SendFriendRequestResult>> FriendApi::SendRequestAsync(int targetUserId,
                                                                            const CancellationToken& ct) {
    return PostAsync<SendFriendRequestResult>(
        ApiRoutes::FriendsRequests(), SendFriendRequestBody{.targetUserId = targetUserId}, {.ct = ct});
}

QCoro::Task<ApiResult<RespondFriendRequestResult>>
FriendApi::RespondToRequestAsync(qint64 requestId, const QString& action, const CancellationToken& ct) {
    return PutAsync<RespondFriendRequestResult>(ApiRoutes::FriendsRespond(requestId),
                                                RespondToRequestBody{.action = action}, {.ct = ct});
}

QCoro::Task<ApiResult<RespondFriendRequestResult>>
FriendApi::AcceptRequestAsync(qint64 requestId, const CancellationToken& ct) {
    return RespondToRequestAsync(requestId, FriendRequestActions::Accept, ct);
}

QCoro::Task<ApiResult<RespondFriendRequestResult>>
FriendApi::RejectRequestAsync(qint64 requestId, const CancellationToken& ct) {
    return RespondToRequestAsync(requestId, FriendRequestActions::Reject, ct);
}

QCoro::Task<ApiResult<NoValue>> FriendApi::CancelRequestAsync(qint64 requestId, const CancellationToken& ct) {
    return DeleteAsync<NoValue>(ApiRoutes::FriendsCancelRequest(requestId), {.ct = ct});
}

QCoro::Task<ApiResult<NoValue>> FriendApi::UnfriendAsync(int friendUserId, const CancellationToken& ct) {
    return DeleteAsync<NoValue>(ApiRoutes::FriendsUnfriend(friendUserId), {.ct = ct});
}

QCoro::Task<ApiResult<NoValue>> FriendApi::SetFavoriteAsync(int friendUserId, bool value,
                                                            const CancellationToken& ct) {
    return PutAsync<NoValue>(ApiRoutes::FriendsFavorite(friendUserId), ToggleValueBody{.value = value},
                             {.ct = ct});
}

QCoro::Task<ApiResult<NoValue>> FriendApi::SetMuteAsync(int friendUserId, bool value,
                                                        const CancellationToken& ct) {
    return PutAsync<NoValue>(ApiRoutes::FriendsMute(friendUserId), ToggleValueBody{.value = value},
                             {.ct = ct});
}

QCoro::Task<ApiResult<NoValue>> FriendApi::BlockAsync(int targetUserId, const CancellationToken& ct) {
    return PostAsync<NoValue>(ApiRoutes::FriendsBlocks(), BlockRequestBody{.targetUserId = targetUserId},
                              {.ct = ct});
}

QCoro::Task<ApiResult<NoValue>> FriendApi::UnblockAsync(int targetUserId, const CancellationToken& ct) {
    return DeleteAsync<NoValue>(ApiRoutes::FriendsUnblock(targetUserId), {.ct = ct});
}

List<::Friend> FriendApi::GetFriends(int) { throw NotImplementedError("Use FriendApi.GetFriendsAsync"); }
List<::Friend> FriendApi::GetFriends(int, int, bool) {
    throw NotImplementedError("Use FriendApi async list methods");
}
bool FriendApi::RemoveFromFriend(int, std::optional<int>, bool) {
    throw NotImplementedError("Use FriendApi.UnfriendAsync");
}
bool FriendApi::ReportFriend(int, std::optional<int>, bool) {
    throw NotImplementedError("Use UserReportsApi.SubmitReportAsync");
}
bool FriendApi::RequestSend(int, int, int) {
    throw NotImplementedError("Use FriendApi.SendRequestAsync / BlockAsync");
}
bool FriendApi::SetFavorite(int, int, bool) { throw NotImplementedError("Use FriendApi.SetFavoriteAsync"); }
bool FriendApi::SetMute(int, int, bool) { throw NotImplementedError("Use FriendApi.SetMuteAsync"); }
