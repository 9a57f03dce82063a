/*
 * Keeps friendships, friend requests and blocks as plain rows in one state object, and answers the
 * routes under /api/v2/friends from them. A friendship is two rows, one for each side, so what one
 * user sets on a friend doesn't touch the other's row. A request is one row from asker to asked:
 * accepting replaces it by the two friendship rows, while rejecting leaves it in place with a
 * time. Ids for all three kinds of row come from the shared counter lastId. Who a user has muted
 * or blocked is also cached in m_silenced, so a change to mutes or blocks has to drop that user's
 * entry.
 */
#include "platform/Friends/Friends.h"

#include "platform/Server/Rows.h"

using namespace Qt::StringLiterals;

namespace platform {

using namespace Velk::Model::Friend;

// Counted from the rejection, not from the sending: a request sent on Monday and rejected on
// Wednesday at noon holds back a new one until Thursday at noon.
static constexpr double RejectCooldownDays = 1;

Friends::Friends(Server& server, Accounts& accounts) : m_server(server), m_accounts(accounts) {
    server.store.keep(u"friends"_s, m_state);
    // The counter may only go up here. It takes the larger of its kept value and what orderRows
    // gives for the requests, since an id handed out twice would make request lookups and paging
    // ambiguous.
    m_state.lastId = std::max(m_state.lastId, orderRows(m_state.requests));
    const QString friends = u"/api/v2/friends"_s;
    server.routes.setBadRequestCode(friends, FriendErrorCodes::InvalidBodyOrAction);
    server.routes.get(friends, this, &Friends::getFriends);
    server.routes.get(friends + u"/requests/incoming"_s, this, &Friends::getIncoming);
    server.routes.get(friends + u"/requests/outgoing"_s, this, &Friends::getOutgoing);
    server.routes.get(friends + u"/blocked"_s, this, &Friends::getBlocked);
    server.routes.get(friends + u"/search"_s, this, &Friends::search);
    server.routes.get(friends + u"/summary"_s, this, &Friends::getSummary);
    server.routes.get(friends + u"/relationship/{id}"_s, this, &Friends::getRelationship);
    server.routes.post(friends + u"/requests"_s, this, &Friends::sendRequest);
    server.routes.put(friends + u"/requests/{id}"_s, this, &Friends::respond);
    server.routes.remove(friends + u"/requests/{id}"_s, this, &Friends::cancelRequest);
    server.routes.remove(friends + u"/{id}"_s, this, &Friends::unfriend);
    server.routes.put(friends + u"/{id}/favorite"_s, this, &Friends::setFavorite);
    server.routes.put(friends + u"/{id}/mute"_s, this, &Friends::setMute);
    server.routes.post(friends + u"/blocks"_s, this, &Friends::block);
    server.routes.remove(friends + u"/blocks/{id}"_s, this, &Friends::unblock);
}

// Finds the user's own side only; swap the arguments for the other side. The pointer leads into
// the list, so it must not be used after rows are added or removed.
Friendship* Friends::find(int user, int friendId) {
    for (Friendship& friendship : m_state.friendships)
        if (friendship.userId == user && friendship.friendId == friendId) return &friendship;
    return nullptr;
}

// For routes that need an existing friendship: a missing one ends the call with 404, so callers
// have no null to check. The reference is as short-lived as the pointer from find.
Friendship& Friends::get(int user, int friendId) {
    if (Friendship* friendship = find(user, friendId)) return *friendship;
    throw Refusal{404, FriendErrorCodes::NotFriends, u"این کاربر دوست تو نیست."_s};
}

// Looking at one side is enough because befriend and separate write and remove both rows together.
// The cast is there because find hands out a changeable row; here the pointer only becomes a bool.
bool Friends::areFriends(int user, int other) const { return const_cast<Friends*>(this)->find(user, other); }

// Direction matters: a request from 5 to 8 isn't found as one from 8 to 5. Rejected rows are
// passed over, although they stay in the list during the cooldown.
const FriendRequest* Friends::openRequest(int from, int to) const {
    for (const FriendRequest& request : m_state.requests)
        if (request.userId == from && request.targetId == to && !request.rejected) return &request;
    return nullptr;
}

// Looks one way only: whether `user` is the one who blocked `target`.
bool Friends::hasBlocked(int user, int target) const {
    return std::any_of(m_state.blocks.begin(), m_state.blocks.end(),
                       [&](const Block& block) { return block.userId == user && block.targetId == target; });
}

bool Friends::isBlockBetween(int user, int other) const {
    return hasBlocked(user, other) || hasBlocked(other, user);
}

// The first question about a user scans all friendships and blocks and stores the result; later
// ones are two hash lookups. The stored set is right only as long as separate, setMute and unblock
// remove it when its sources change.
bool Friends::hasSilenced(int user, int other) {
    auto silenced = m_silenced.constFind(user);
    if (silenced == m_silenced.cend()) {
        QSet<int> all;
        for (const Friendship& friendship : std::as_const(m_state.friendships))
            if (friendship.userId == user && friendship.isMuted) all.insert(friendship.friendId);
        for (const Block& block : std::as_const(m_state.blocks))
            if (block.userId == user) all.insert(block.targetId);
        // An empty set is stored too, so a user who silenced nobody isn't scanned for again. The
        // iterator now points at the new entry, and the return below serves both cases.
        silenced = m_silenced.insert(user, all);
    }
    return silenced->contains(other);
}

// Works the same whichever of the two comes first. Requests go in both directions, open and
// rejected alike, and so do both friendship rows with their favourite and mute flags. Blocks stay.
// Pointers into either list are invalid afterwards.
void Friends::separate(int user, int other) {
    const auto isBetween = [&](int a, int b) {
        return (a == user && b == other) || (a == other && b == user);
    };
    m_state.requests.removeIf(
        [&](const FriendRequest& request) { return isBetween(request.userId, request.targetId); });
    m_state.friendships.removeIf(
        [&](const Friendship& friendship) { return isBetween(friendship.userId, friendship.friendId); });
    // A mute is a flag in the friendship row and has just gone with it, possibly on both sides, so
    // both cached sets must be built anew.
    m_silenced.remove(user);
    m_silenced.remove(other);
}

// Clearing first means that no second pair of rows can arise if the two are friends already, and
// that the request which led here disappears. With lastId at 40 the new rows get ids 41 and 42,
// neither favourite nor muted.
void Friends::befriend(int user, int other) {
    separate(user, other);
    for (const auto& [mine, theirs] : {std::pair(user, other), std::pair(other, user)})
        m_state.friendships.append(
            {.id = ++m_state.lastId, .userId = mine, .friendId = theirs, .since = m_server.clock.now()});
}

// Replaces an earlier request in the same direction, even a rejected one, and checks neither
// limits, blocks, cooldown nor friendship; sendRequest does that before it calls this. It doesn't
// call m_asked either. The new row's id is left in lastId.
void Friends::ask(int user, int target) {
    m_state.requests.removeIf(
        [&](const FriendRequest& request) { return request.userId == user && request.targetId == target; });
    m_state.requests.append(
        {.id = ++m_state.lastId, .userId = user, .targetId = target, .created = m_server.clock.now()});
}

// Meant to be callable late: if the request was cancelled, rejected or already accepted in the
// meantime, nothing happens.
void Friends::accept(int user, int target) {
    if (openRequest(user, target)) befriend(user, target);
}

// Name and avatar are read from the account for each answer and not stored in the rows, so a
// changed profile needs no update here.
FriendBaseUser Friends::baseUser(int id) {
    const User& user = m_accounts.get(id).user;
    return {.userId = id, .username = user.Username, .name = user.Name, .avatar = user.Avatar};
}

// `id` is the number of the row, which paging compares. The routes with /friends/{id} take the
// friend's user id instead, which is in `user`.
FriendDto Friends::toDto(const Friendship& friendship) {
    return {.id = friendship.id,
            .user = baseUser(friendship.friendId),
            .isFavorite = friendship.isFavorite,
            .isMuted = friendship.isMuted,
            .friendsSince = ServerClock::text(friendship.since)};
}

static int pageSize(const Call& call) {
    // Clamped while still 64 bits wide, so that a huge number can't wrap when it becomes an int. A
    // size of 0 or -5 gives 1, and a missing one gives the default.
    const qint64 size = call.number(u"size"_s).value_or(FriendLimits::DefaultPageSize);
    return int(std::clamp<qint64>(size, 1, FriendLimits::MaxPageSize));
}

//! The page of `rows`, newest first, that the call asks for; `idOf` gives the number that `before` compares.
template <class Dto, class Row, class IdOf, class ToDto>
static FriendPagedResult<Dto> pageOf(const Call& call, QList<Row> rows, IdOf idOf, ToDto toDto) {
    // `rows` is the function's own copy, so sorting leaves the order of the kept state alone.
    std::sort(rows.begin(), rows.end(), [&](const Row& a, const Row& b) { return idOf(a) > idOf(b); });
    FriendPagedResult<Dto> page;
    page.items = List<Dto>::emptyList();
    page.pageSize = pageSize(call);
    // Counts all rows that fit the request, not just those after `before`, so the total stays the
    // same from page to page.
    page.totalCount = int(rows.size());
    const std::optional<qint64> before = call.number(u"before"_s);
    for (const Row& row : rows) {
        // `before` itself is excluded, so a client passes the last id it received. With ids 9, 7,
        // 5, 3 and a size of 2, the first page is 9, 7 and `before` 7 gives 5, 3.
        if (before && idOf(row) >= *before) continue;
        // Checked only once a further row has turned up, so a last page that is exactly full
        // doesn't promise more.
        if (page.items.size() == page.pageSize) {
            page.hasMore = true;
            break;
        }
        page.items.append(toDto(row));
    }
    return page;
}

//! A name without what keyboards do differently and people leave out: Arabic and Persian letters and digits
//! are one, and there are no blanks, joiners or vowel marks. Profiles show user names with an @ before them.
static QString folded(const QString& name) {
    QString letters;
    letters.reserve(name.size());
    for (const QChar letter : name) {
        // Besides blanks and marks this skips the zero-width non-joiner and the tatweel, which
        // stretches a word without changing it.
        if (letter.isSpace() || letter.isMark() || letter == u'\u200C' || letter == u'\u0640') continue;
        // Skipped only while nothing has been kept: "@ali" becomes "ali", but "a@b" keeps its
        // sign.
        if (letter == u'@' && letters.isEmpty()) continue;
        // Digits of any script become ASCII ones by value: the Arabic U+0665 and the Persian
        // U+06F5 both turn into 5. Below, Arabic yeh and alef maksura become Persian yeh, and
        // Arabic kaf becomes Persian kaf.
        if (letter.isDigit())
            letters += QChar(u'0' + letter.digitValue());
        else if (letter == u'\u064A' || letter == u'\u0649')
            letters += u'\u06CC';
        else if (letter == u'\u0643')
            letters += u'\u06A9';
        else
            letters += letter.toCaseFolded();
    }
    return letters;
}

//! `wanted` is folded; when nothing is left of it nobody matches.
static bool matches(const User& user, const QString& wanted) {
    // The check for empty is needed because every string contains the empty one; a search for "@"
    // would otherwise match everybody.
    return !wanted.isEmpty() &&
           (folded(user.Username).contains(wanted) || folded(user.Name).contains(wanted));
}

FriendListPage Friends::getFriends(const Call& call) {
    // Both forms are needed: an empty `text` means no filter at all, while a text such as "@",
    // which folds to nothing, is a filter that nobody passes.
    const QString text = call.text(u"search"_s).trimmed(), filter = folded(text);
    const bool favoritesOnly = call.text(u"favoritesOnly"_s) == u"true";
    QList<Friendship> favorites, others;
    for (const Friendship& friendship : m_state.friendships)
        if (friendship.userId == call.user &&
            (text.isEmpty() || matches(m_accounts.get(friendship.friendId).user, filter)))
            (friendship.isFavorite ? favorites : others).append(friendship);

    const auto id = [](const Friendship& friendship) { return friendship.id; };
    const auto dto = [this](const Friendship& friendship) { return toDto(friendship); };
    // Here the favourites are the list itself, so page size and `before` apply to them as usual.
    if (favoritesOnly) return pageOf<FriendDto>(call, favorites, id, dto);
    // The favourites, of which there are few, come before the rows of the first page, and `before` counts
    // only the others
    FriendListPage page = pageOf<FriendDto>(call, others, id, dto);
    // With 3 favourites and 40 others the total is 43 on each page, although the page size limits
    // only the others.
    page.totalCount += int(favorites.size());
    // Prepending turns the order round: favourites stored as 4, 9 come out as 9, 4, newest first
    // like the rest.
    if (!call.number(u"before"_s))
        for (const Friendship& friendship : favorites)
            page.items.prepend(toDto(friendship));
    return page;
}

// One function serves both directions: `mine` names the field that must hold the caller, `theirs`
// the field whose user is shown. A rejected request vanishes from both lists, though its row may
// still hold back a new one.
FriendRequestListPage Friends::requestPage(const Call& call, int FriendRequest::*mine,
                                           int FriendRequest::*theirs) {
    QList<FriendRequest> rows;
    for (const FriendRequest& request : m_state.requests)
        if (request.*mine == call.user && !request.rejected) rows.append(request);
    return pageOf<FriendRequestDto>(
        call, rows, [](const FriendRequest& request) { return request.id; },
        [&](const FriendRequest& request) {
            return FriendRequestDto{.requestId = request.id,
                                    .user = baseUser(request.*theirs),
                                    .createdAt = ServerClock::text(request.created)};
        });
}

FriendRequestListPage Friends::getIncoming(const Call& call) {
    return requestPage(call, &FriendRequest::targetId, &FriendRequest::userId);
}
FriendRequestListPage Friends::getOutgoing(const Call& call) {
    return requestPage(call, &FriendRequest::userId, &FriendRequest::targetId);
}

// `before` compares the ids of the block rows here, not those of the blocked users.
BlockedUserListPage Friends::getBlocked(const Call& call) {
    QList<Block> rows;
    for (const Block& block : m_state.blocks)
        if (block.userId == call.user) rows.append(block);
    return pageOf<BlockedUserDto>(
        call, rows, [](const Block& block) { return block.id; },
        [this](const Block& block) {
            return BlockedUserDto{
                .id = block.id, .user = baseUser(block.targetId), .blockedAt = ServerClock::text(block.time)};
        });
}

UserSearchListPage Friends::search(const Call& call) {
    const QString text = call.text(u"query"_s).trimmed();
    // The length is that of the trimmed text before folding, so what is finally looked for can be
    // shorter.
    if (text.size() < FriendLimits::SearchMinLength || text.size() > FriendLimits::SearchMaxLength)
        throw Refusal{400, FriendErrorCodes::InvalidBodyOrAction, u"دست‌کم سه حرف بنویس."_s};
    // Gathered once, so that the blocks aren't scanned again for each account. Those who blocked
    // the caller are left out; those whom the caller blocked are still found and shown as blocked.
    QSet<int> blockers;
    for (const Block& block : std::as_const(m_state.blocks))
        if (block.targetId == call.user) blockers.insert(block.userId);
    QList<int> found;
    const QString wanted = folded(text);
    for (const Account& account : m_accounts.all())
        if (account.id != call.user && !Accounts::isBot(account.id) && matches(account.user, wanted) &&
            !blockers.contains(account.id))
            found.append(account.id);
    // Rows are account ids here, so higher ids come first and `before` is a user id. The
    // relationship is looked up just for the accounts that land on the page.
    return pageOf<UserSearchResultDto>(
        call, found, [](int id) { return id; },
        [&](int id) {
            UserSearchResultDto result{.user = baseUser(id)};
            const RelationshipDto relationship = relationshipOf(call.user, id);
            result.relationship = relationship.status;
            result.pendingRequestId = relationship.pendingRequestId;
            return result;
        });
}

// Counted afresh from the rows at each call. sendRequest and setFavorite use it for their limits
// too, so a change to what is counted also moves those limits.
FriendSummaryDto Friends::getSummary(const Call& call) const {
    FriendSummaryDto summary;
    for (const Friendship& friendship : m_state.friendships) {
        if (friendship.userId != call.user) continue;
        ++summary.friendCount;
        if (friendship.isFavorite) ++summary.favoriteCount;
    }
    for (const FriendRequest& request : m_state.requests)
        if (request.targetId == call.user && !request.rejected) ++summary.incomingRequestCount;
    return summary;
}

RelationshipDto Friends::getRelationship(const Call& call) {
    return relationshipOf(call.user, call.id<int>());
}

// The first case that holds wins. Blocking removes friendship and requests through separate, so a
// block isn't hidden behind an older friendship. If the other one blocked this user, that isn't
// reported; the status just keeps its default.
RelationshipDto Friends::relationshipOf(int user, int other) {
    RelationshipDto relationship{.user = baseUser(other)};
    if (const Friendship* friendship = find(user, other)) {
        relationship.status = RelationshipStatus::Friends;
        relationship.isFavorite = friendship->isFavorite;
        relationship.isMuted = friendship->isMuted;
        relationship.friendsSince = ServerClock::text(friendship->since);
    } else if (hasBlocked(user, other)) {
        relationship.status = RelationshipStatus::Blocked;
    } else if (const FriendRequest* sent = openRequest(user, other)) {
        relationship.status = RelationshipStatus::RequestSent;
        relationship.pendingRequestId = sent->id;
    } else if (const FriendRequest* received = openRequest(other, user)) {
        relationship.status = RelationshipStatus::RequestReceived;
        relationship.pendingRequestId = received->id;
    }
    return relationship;
}

// The checks run from the target itself to the limits, and a refusal leaves no new request behind.
// An open request the other way round turns this one into an acceptance.
SendFriendRequestResult Friends::sendRequest(const Call& call, const SendFriendRequestBody& body) {
    using namespace FriendErrorCodes;
    const int target = body.targetUserId;
    // Taken once, so that cooldown and hourly count are measured from the same moment.
    const DateTime now = m_server.clock.now();
    if (target == call.user)
        throw Refusal{400, CannotTargetSelf, u"نمی‌توانی با خودت دوست شوی."_s};
    // Who was blocked doesn't learn of it
    if (!m_accounts.find(target) || hasBlocked(target, call.user))
        throw Refusal{404, TargetNotFound, u"کاربر پیدا نشد."_s};
    if (find(call.user, target)) throw Refusal{409, AlreadyFriends, u"از قبل دوست هستی."_s};
    if (hasBlocked(call.user, target))
        throw Refusal{409, YouBlockedThem, u"این کاربر را مسدود کرده‌ای."_s};

    SendFriendRequestResult result;
    // Both want it, so no second request is stored. This comes before the limits and doesn't call
    // m_asked; the result carries the friendship instead of a request id.
    if (openRequest(target, call.user)) {
        befriend(call.user, target);
        result.autoAccepted = true;
        result.friend_ = toDto(*find(call.user, target));
        return result;
    }
    // Must run before the loop below, which refuses on any row for the same pair. A rejection 23
    // hours old is about 0.96 days and stays; at 24 hours it goes. Expired rows of all users are
    // cleared on the way.
    m_state.requests.removeIf([&](const FriendRequest& request) {
        return request.rejected && (now - *request.rejected).totalDays() >= RejectCooldownDays;
    });
    int pending = 0, lastHour = 0;
    for (const FriendRequest& request : m_state.requests) {
        if (request.userId != call.user) continue;
        // Open and recently rejected requests get the same answer.
        if (request.targetId == target)
            throw Refusal{409, PendingOrRejectCooldown, u"درخواستت قبلاً فرستاده شده است."_s};
        // A rejected request no longer counts as pending, but it still counts towards the last
        // hour if it was created in it.
        if (!request.rejected) ++pending;
        if ((now - request.created).totalHours() < 1) ++lastHour;
    }
    // The new request isn't counted yet, so reaching a limit is already enough to refuse.
    if (pending >= FriendLimits::PendingOutgoingMax || lastHour >= FriendLimits::RequestsPerHour)
        throw Refusal{
            429, RateLimited,
            u"درخواست‌های زیادی فرستاده‌ای. بعداً دوباره امتحان کن."_s,
            3600};
    // Each friendship begins as somebody's request
    if (!limits::mayRelate(pending + getSummary(call).friendCount,
                           m_state.requests.size() + m_state.friendships.size()))
        throw Refusal{409, 0, u"فهرست دوستانت پر است."_s};
    ask(call.user, target);
    // ask takes exactly one id, so lastId is the new request's. The callback comes last and finds
    // the request in place.
    result.requestId = m_state.lastId;
    m_asked(call.user, target);
    return result;
}

// Only the one who was asked can answer, and only while the request is open. Somebody else's
// request gets the same 404 as a missing one.
RespondFriendRequestResult Friends::respond(const Call& call, const RespondToRequestBody& body) {
    FriendRequest* request = findRow(m_state.requests, call.id());
    if (!request || request->targetId != call.user || request->rejected)
        throw Refusal{404, FriendErrorCodes::RequestNotFound, u"این درخواست پیدا نشد."_s};
    // Copied because befriend removes the request, after which `request` points at nothing valid.
    const int other = request->userId;
    RespondFriendRequestResult result;
    if (body.action == FriendRequestActions::Accept) {
        befriend(call.user, other);
        result.friend_ = toDto(*find(call.user, other));
    } else if (body.action == FriendRequestActions::Reject) {
        // The row stays, with the time from which the cooldown runs; an accepted one is removed by
        // befriend.
        request->rejected = m_server.clock.now();
        result.suggestBlock = true;
    } else {
        throw Refusal{400, FriendErrorCodes::InvalidBodyOrAction, u"درخواست نامعتبر است."_s};
    }
    return result;
}

void Friends::cancelRequest(const Call& call) {
    const FriendRequest* request = findRow(m_state.requests, call.id());
    // A rejected request can't be cancelled, since removing its row would end the cooldown early.
    if (!request || request->userId != call.user || request->rejected)
        throw Refusal{404, FriendErrorCodes::RequestNotFound, u"این درخواست پیدا نشد."_s};
    // findRow points into this very list, so the distance from its start is the index to remove.
    m_state.requests.removeAt(request - m_state.requests.constData());
}

// get refuses with 404 unless they are friends, so this route can't be used to drop a mere
// request. Both sides lose the friendship.
void Friends::unfriend(const Call& call) { separate(call.user, get(call.user, call.id<int>()).friendId); }

void Friends::setFavorite(const Call& call, const ToggleValueBody& body) {
    Friendship& friendship = get(call.user, call.id<int>());
    // The limit matters only when a new favourite is added: with a full list, setting an existing
    // favourite again or clearing one still works.
    if (body.value && !friendship.isFavorite && getSummary(call).favoriteCount >= FriendLimits::MaxFavorites)
        throw Refusal{409, FriendErrorCodes::MaxFavorites,
                      u"فهرست علاقه‌مندی‌هایت پر است."_s};
    friendship.isFavorite = body.value;
}

void Friends::setMute(const Call& call, const ToggleValueBody& body) {
    get(call.user, call.id<int>()).isMuted = body.value;
    // Without this hasSilenced would go on answering from the set built before the change.
    m_silenced.remove(call.user);
}

void Friends::block(const Call& call, const BlockRequestBody& body) {
    const int target = body.targetUserId;
    if (target == call.user)
        throw Refusal{400, FriendErrorCodes::CannotTargetSelf,
                      u"نمی‌توانی خودت را مسدود کنی."_s};
    if (!m_accounts.find(target)) throw Refusal{404, FriendErrorCodes::TargetNotFound, u"کاربر پیدا نشد."_s};
    // Blocking twice succeeds without a second row, and comes before the limit so that a full list
    // doesn't refuse it.
    if (hasBlocked(call.user, target)) return;
    if (!limits::mayRelate(std::ranges::count(std::as_const(m_state.blocks), call.user, &Block::userId),
                           m_state.blocks.size()))
        throw Refusal{409, 0, u"فهرست مسدودها پر است."_s};
    // Comes after the refusals, so that a refused block leaves the friendship alone. It also drops
    // the cached set of the caller, which the new block needs.
    separate(call.user, target);
    m_state.blocks.append(
        {.id = ++m_state.lastId, .userId = call.user, .targetId = target, .time = m_server.clock.now()});
}

// Lifts just the caller's own block; one in the other direction stays, and the friendship that
// blocking ended doesn't come back.
void Friends::unblock(const Call& call) {
    const int target = call.id<int>();
    const qsizetype removed = m_state.blocks.removeIf(
        [&](const Block& block) { return block.userId == call.user && block.targetId == target; });
    if (!removed) throw Refusal{404, FriendErrorCodes::TargetNotFound, u"این کاربر مسدود نیست."_s};
    m_silenced.remove(call.user);
}

} // namespace platform
