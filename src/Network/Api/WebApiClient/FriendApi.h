#pragma once

#include "Core/Records/Model/Friend.h"
#include "Network/Api/WebApi/WebApiBase.h"

//! The user's friends, friend requests and blocked users. Pages go on from the cursor `before`; sizes and
//! search texts out of range are corrected.
class FriendApi : public WebApiBase {
    using Ct = host::CancellationToken;
    using Cursor = std::optional<qint64>;

public:
    using FriendListPage = Velk::Model::Friend::FriendListPage;
    using FriendRequestListPage = Velk::Model::Friend::FriendRequestListPage;
    using BlockedUserListPage = Velk::Model::Friend::BlockedUserListPage;
    using UserSearchListPage = Velk::Model::Friend::UserSearchListPage;
    using FriendSummaryDto = Velk::Model::Friend::FriendSummaryDto;
    using RelationshipDto = Velk::Model::Friend::RelationshipDto;
    using SendFriendRequestResult = Velk::Model::Friend::SendFriendRequestResult;
    using RespondFriendRequestResult = Velk::Model::Friend::RespondFriendRequestResult;
    static constexpr int DefaultPageSize = Velk::Model::Friend::FriendLimits::DefaultPageSize;

    explicit FriendApi(ApiContext app) : WebApiBase(std::move(app)) {}

    Result<FriendListPage> GetFriendsAsync(Cursor before = {}, int size = DefaultPageSize,
                                           bool favoritesOnly = false, const QString& search = {},
                                           const Ct& ct = {});
    Result<FriendRequestListPage> GetIncomingRequestsAsync(Cursor before = {}, int size = DefaultPageSize,
                                                           const Ct& ct = {});
    Result<FriendRequestListPage> GetOutgoingRequestsAsync(Cursor before = {}, int size = DefaultPageSize,
                                                           const Ct& ct = {});
    Result<BlockedUserListPage> GetBlockedAsync(Cursor before = {}, int size = DefaultPageSize,
                                                const Ct& ct = {});
    Result<FriendSummaryDto> GetSummaryAsync(const Ct& ct = {});
    Result<UserSearchListPage> SearchUsersAsync(const QString& query, Cursor before = {},
                                                int size = DefaultPageSize, const Ct& ct = {});
    Result<RelationshipDto> GetRelationshipAsync(int userId, const Ct& ct = {});

    Result<SendFriendRequestResult> SendRequestAsync(int targetUserId, const Ct& ct = {});
    //! `action` is one of FriendRequestActions.
    Result<RespondFriendRequestResult> RespondToRequestAsync(qint64 requestId, const QString& action,
                                                             const Ct& ct = {});
    Result<RespondFriendRequestResult> AcceptRequestAsync(qint64 requestId, const Ct& ct = {});
    Result<RespondFriendRequestResult> RejectRequestAsync(qint64 requestId, const Ct& ct = {});
    //! Takes the user's own request back.
    Result<NoValue> CancelRequestAsync(qint64 requestId, const Ct& ct = {});
    Result<NoValue> UnfriendAsync(int friendUserId, const Ct& ct = {});
    Result<NoValue> SetFavoriteAsync(int friendUserId, bool value, const Ct& ct = {});
    Result<NoValue> SetMuteAsync(int friendUserId, bool value, const Ct& ct = {});
    Result<NoValue> BlockAsync(int targetUserId, const Ct& ct = {});
    Result<NoValue> UnblockAsync(int targetUserId, const Ct& ct = {});

    // Of an earlier version: each throws NotImplementedError, which names the operation to use
    [[noreturn]] List<::Friend> GetFriends(int indexRequest);
    [[noreturn]] List<::Friend> GetFriends(int friendStatusId, int typeRequest, bool state);
    [[noreturn]] bool RemoveFromFriend(int userId, std::optional<int> friendId, bool state);
    [[noreturn]] bool ReportFriend(int userId, std::optional<int> friendId, bool state);
    [[noreturn]] bool RequestSend(int userId, int friendId, int statusId);
    [[noreturn]] bool SetFavorite(int userId, int friendId, bool state);
    [[noreturn]] bool SetMute(int userId, int friendId, bool state);
};
