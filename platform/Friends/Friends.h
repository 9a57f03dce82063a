#pragma once

#include "Core/Records/Model/Friend.h"
#include "platform/Accounts/Accounts.h"

#include <QSet>

namespace platform {

//! One side of a friendship; the other side is a row of its own.
struct Friendship {
    Q_GADGET
    FIELD(qint64, id) = 0;
    FIELD(int, userId) = 0;
    FIELD(int, friendId) = 0;
    FIELD(bool, isFavorite) = false;
    FIELD(bool, isMuted) = false;
    FIELD(DateTime, since);
};

struct FriendRequest {
    Q_GADGET
    FIELD(qint64, id) = 0;
    FIELD(int, userId) = 0; //!< who asked
    FIELD(int, targetId) = 0;
    FIELD(DateTime, created);
    FIELD(std::optional<DateTime>, rejected); //!< kept for a while, so that nobody asks again at once
};

struct Block {
    Q_GADGET
    FIELD(qint64, id) = 0;
    FIELD(int, userId) = 0; //!< who blocked
    FIELD(int, targetId) = 0;
    FIELD(DateTime, time);
};

struct FriendsState {
    Q_GADGET
    FIELD(qint64, lastId) = 0;
    FIELD(QList<Friendship>, friendships);
    FIELD(QList<FriendRequest>, requests);
    FIELD(QList<Block>, blocks);
};

//! Friendships, the requests that lead to them, and blocked users.
class Friends {
public:
    Friends(Server& server, Accounts& accounts);

    bool areFriends(int user, int other) const;
    //! Whether one of the two blocked the other.
    bool isBlockBetween(int user, int other) const;
    //! Whether the user has muted or blocked the other one. Quick enough to ask for each packet of voice.
    bool hasSilenced(int user, int other);

    void ask(int user, int target);
    //! Accepts the open request between them, if there is one.
    void accept(int user, int target);
    //! Called with who asked and who was asked.
    void onAsked(std::function<void(int user, int target)> callback) { m_asked = std::move(callback); }

private:
    using FriendBaseUser = Velk::Model::Friend::FriendBaseUser;
    using FriendDto = Velk::Model::Friend::FriendDto;
    using FriendRequestDto = Velk::Model::Friend::FriendRequestDto;

    Velk::Model::Friend::FriendListPage getFriends(const Call& call);
    Velk::Model::Friend::FriendRequestListPage getIncoming(const Call& call);
    Velk::Model::Friend::FriendRequestListPage getOutgoing(const Call& call);
    Velk::Model::Friend::BlockedUserListPage getBlocked(const Call& call);
    Velk::Model::Friend::UserSearchListPage search(const Call& call);
    Velk::Model::Friend::FriendSummaryDto getSummary(const Call& call) const;
    Velk::Model::Friend::RelationshipDto getRelationship(const Call& call);
    Velk::Model::Friend::SendFriendRequestResult
    sendRequest(const Call& call, const Velk::Model::Friend::SendFriendRequestBody& body);
    Velk::Model::Friend::RespondFriendRequestResult
    respond(const Call& call, const Velk::Model::Friend::RespondToRequestBody& body);
    void cancelRequest(const Call& call);
    void unfriend(const Call& call);
    void setFavorite(const Call& call, const Velk::Model::Friend::ToggleValueBody& body);
    void setMute(const Call& call, const Velk::Model::Friend::ToggleValueBody& body);
    void block(const Call& call, const Velk::Model::Friend::BlockRequestBody& body);
    void unblock(const Call& call);

    Friendship* find(int user, int friendId);
    Friendship& get(int user, int friendId);
    const FriendRequest* openRequest(int from, int to) const;
    bool hasBlocked(int user, int target) const;
    //! Ends what there is between them: friendship and requests.
    void separate(int user, int other);
    void befriend(int user, int other);
    Velk::Model::Friend::RelationshipDto relationshipOf(int user, int other);
    FriendBaseUser baseUser(int id);
    FriendDto toDto(const Friendship& friendship);
    Velk::Model::Friend::FriendRequestListPage requestPage(const Call& call, int FriendRequest::*mine,
                                                           int FriendRequest::*theirs);

    Server& m_server;
    Accounts& m_accounts;
    FriendsState m_state;
    QHash<int, QSet<int>> m_silenced; //!< by who did it, as far as asked for since their last change
    std::function<void(int, int)> m_asked = [](int, int) {};
};

} // namespace platform
