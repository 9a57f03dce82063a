/*
 * Describes the data exchanged about friendships: request bodies, replies, and the limits and
 * error codes that go with them. FriendBaseUser is the common part that other records wrap to say
 * whom they concern; it is optional there, so test it before reading. Lists come as pages of
 * FriendPagedResult, with one alias for each kind of item.
 */
#pragma once

#include "Core/Records/Field.h"

namespace Velk::Model::Friend {

//! How another user stands to the asking one. Not the codes of ::Friend::FriendStatusId.
enum class RelationshipStatus : quint8 {
    // The number a value-initialized status has, and the default in the records below.
    None = 0,
    RequestSent = 1,
    RequestReceived = 2,
    Friends = 3,
    Blocked = 4,
};

namespace FriendRequestActions {
inline constexpr QLatin1StringView Accept("accept");
inline constexpr QLatin1StringView Reject("reject");
} // namespace FriendRequestActions

namespace FriendLimits {
// The limit itself; FriendErrorCodes has a MaxFavorites too, which is an error code.
inline constexpr int MaxFavorites = 20;
inline constexpr int PendingOutgoingMax = 200;
inline constexpr int RequestsPerHour = 50;
inline constexpr int SearchMinLength = 3;
inline constexpr int SearchMaxLength = 50;
inline constexpr int DefaultPageSize = 30;
inline constexpr int MaxPageSize = 100;
} // namespace FriendLimits

namespace FriendErrorCodes {
inline constexpr int TargetNotFound = 1500;
inline constexpr int CannotTargetSelf = 1501;
inline constexpr int AlreadyFriends = 1502;
inline constexpr int PendingOrRejectCooldown = 1503;
inline constexpr int YouBlockedThem = 1504;
inline constexpr int FriendLimitReservedA = 1505;
inline constexpr int FriendLimitReservedB = 1506;
inline constexpr int RateLimited = 1507;
inline constexpr int RequestNotFound = 1508;
inline constexpr int NotFriends = 1509;
inline constexpr int ChatReadOnlyDueToBlock = 1510;
inline constexpr int MaxFavorites = 1511;
inline constexpr int InvalidBodyOrAction = 1512;
} // namespace FriendErrorCodes

struct FriendBaseUser {
    Q_GADGET
    FIELD(int, userId) = 0;
    FIELD(QString, username);
    FIELD(QString, name);
    FIELD(QString, avatar);
};

// id names the friendship, while user->userId names the person; the two are not interchangeable.
struct FriendDto {
    Q_GADGET
    FIELD(qint64, id) = 0; //!< of the friendship
    FIELD(std::optional<FriendBaseUser>, user);
    FIELD(bool, isFavorite) = false;
    FIELD(bool, isMuted) = false;
    FIELD(QString, friendsSince);
};

struct FriendRequestDto {
    Q_GADGET
    FIELD(qint64, requestId) = 0;
    FIELD(std::optional<FriendBaseUser>, user); //!< the other party
    FIELD(QString, createdAt);
};

struct BlockedUserDto {
    Q_GADGET
    FIELD(qint64, id) = 0;
    FIELD(std::optional<FriendBaseUser>, user);
    FIELD(QString, blockedAt);
};

struct UserSearchResultDto {
    Q_GADGET
    FIELD(std::optional<FriendBaseUser>, user);
    // The same codes as in RelationshipDto, where the member is called status.
    FIELD(RelationshipStatus, relationship) = RelationshipStatus::None;
    // Absent is told apart from an id of 0.
    FIELD(std::optional<qint64>, pendingRequestId);
};

struct FriendSummaryDto {
    Q_GADGET
    FIELD(int, friendCount) = 0;
    FIELD(int, incomingRequestCount) = 0;
    FIELD(int, favoriteCount) = 0;
};

struct RelationshipDto {
    Q_GADGET
    FIELD(std::optional<FriendBaseUser>, user);
    FIELD(RelationshipStatus, status) = RelationshipStatus::None;
    // Optional, unlike in FriendDto, so that "not stated" differs from false.
    FIELD(std::optional<bool>, isFavorite);
    FIELD(std::optional<bool>, isMuted);
    FIELD(QString, friendsSince);
    FIELD(std::optional<qint64>, pendingRequestId);
};

struct SendFriendRequestResult {
    Q_GADGET
    FIELD(bool, autoAccepted) = false; //!< the other one had asked already
    // The types do not tie this to autoAccepted: test requestId and friend_ before use rather than
    // inferring them from the flag.
    FIELD(std::optional<qint64>, requestId);
    // The underscore is needed because friend is a C++ keyword; the JSON key has none.
    FIELD_KEY(std::optional<FriendDto>, friend_, "friend");
};

struct RespondFriendRequestResult {
    Q_GADGET
    FIELD_KEY(std::optional<FriendDto>, friend_, "friend");
    FIELD(std::optional<bool>, suggestBlock);
};

// Has no Q_GADGET, as Qt's moc does not support class templates; hence TEMPLATE_FIELD instead of
// FIELD.
template <class T>
struct FriendPagedResult {
    TEMPLATE_FIELD(List<T>, items);
    TEMPLATE_FIELD(int, pageSize) = 0;
    TEMPLATE_FIELD(bool, hasMore) = false;
    TEMPLATE_FIELD(int, totalCount) = 0;
};
using FriendListPage = FriendPagedResult<FriendDto>;
using FriendRequestListPage = FriendPagedResult<FriendRequestDto>;
using BlockedUserListPage = FriendPagedResult<BlockedUserDto>;
using UserSearchListPage = FriendPagedResult<UserSearchResultDto>;

struct SendFriendRequestBody {
    Q_GADGET
    FIELD(int, targetUserId) = 0;
};

struct BlockRequestBody {
    Q_GADGET
    FIELD(int, targetUserId) = 0;
};

struct RespondToRequestBody {
    Q_GADGET
    FIELD(QString, action); //!< FriendRequestActions
};

struct ToggleValueBody {
    Q_GADGET
    FIELD(bool, value) = false;
};

} // namespace Velk::Model::Friend
