/*
 * Builds the routes that need an id, a query or a fixed last part, as plain strings; nothing is
 * sent from here and no state is kept. Ids and fixed words are joined by path(), while text from
 * callers goes into the query, percent-encoded by escaped(). Listings with a cursor pass their
 * finished query through page(), which only appends to it. A few functions hand back another route
 * unchanged, so two operations can share one address.
 */
#include "Network/Api/WebApiClient/ApiRoutes.h"

#include <QUrl>

// Percent-encoding works on the UTF-8 bytes and leaves only ASCII, so reading the result as
// Latin-1 loses nothing. "a b&c" becomes "a%20b%26c", which keeps the "&" from starting a new
// parameter.
static QString escaped(const QString& text) { return QString::fromLatin1(QUrl::toPercentEncoding(text)); }

// Spaces around the mode are cut off before encoding; otherwise they would arrive as "%20". An
// empty mode stays empty.
static QString escapedMode(const QString& mode) { return escaped(mode.trimmed()); }

// Both overloads must stand above path(): for plain numbers the compiler looks only at what is
// declared before the template. An int is widened to qint64. There is none for QString, so free
// text cannot slip into a path unescaped.
static QString textOf(QLatin1StringView text) { return text; }
static QString textOf(qint64 number) { return QString::number(number); }

//! The parts joined by "/".
template <class... Parts>
static QString path(QLatin1StringView base, const Parts&... parts) {
    // The base is copied as it is and must not end in "/", since each part brings its own.
    QString result = base;
    ((result += u'/' + textOf(parts)), ...);
    return result;
}

// Appends with "&", so the route must already have a "?" and at least one parameter. Without a
// cursor the route comes back unchanged; a cursor of 0 is still written.
static QString page(const QString& route, std::optional<qint64> before) {
    return before ? route + QLatin1String("&before=") + QString::number(*before) : route;
}

using Text = QLatin1StringView;

QString ApiRoutes::GameLength(int gameId) { return path(Text("/api/v2/game/length"), gameId); }

QString ApiRoutes::AuthV2DeviceUnmap(int deviceId) { return path(AuthV2Devices, deviceId, Text("unmap")); }

QString ApiRoutes::UsersV2ById(int userId) { return path(Text("/api/v2/users"), userId); }
QString ApiRoutes::UsersV2GameLevels(int userId) {
    return path(Text("/api/v2/users"), userId, Text("game-levels"));
}
// The id is ignored: the route says "me", so the settings are those of the user of the access
// token.
QString ApiRoutes::UpdateUserSetting(int) { return UsersV2MeSettings; }

// With id 5, no username and the name "a b" this gives "/api/v2/users/lookup?id=5&name=a%20b".
// With nothing given it is the bare route.
QString ApiRoutes::UsersV2Lookup(std::optional<int> id, const QString& username, const QString& name) {
    QString route = GetUser;
    // Starts as "?" and turns into "&" once a parameter has been written, so the first one present
    // opens the query, whichever it is.
    QChar separator = u'?';
    const auto add = [&](Text key, const QString& value) {
        if (value.isEmpty()) return;
        route += separator + QString(key) + u'=' + escaped(value);
        separator = u'&';
    };
    // A missing id becomes a null string, which add() skips like an empty text. An id of 0 is "0"
    // and does get sent.
    add(Text("id"), id ? QString::number(*id) : QString());
    add(Text("username"), username);
    add(Text("name"), name);
    return route;
}

// The id is ignored here too; the wallet belongs to the user of the access token.
QString ApiRoutes::GetUserMainUnits(int) { return MarketWallet; }

QString ApiRoutes::LotteryGetAll() { return LotteryBase; }
QString ApiRoutes::LotteryGetDetailed() { return path(LotteryBase, Text("detailed")); }
QString ApiRoutes::LotteryGetById(int id) { return path(LotteryBase, id); }
QString ApiRoutes::LotteryGetTickets(int id) { return path(LotteryBase, id, Text("tickets")); }
QString ApiRoutes::LotteryGetLeaderboard(int id) { return path(LotteryBase, id, Text("leaderboard")); }
// The last part is "history", while LotteryGetWinners has the one named "winners".
QString ApiRoutes::LotteryGetWinner() { return path(LotteryBase, Text("history")); }
QString ApiRoutes::LotteryGetWinners() { return path(LotteryBase, Text("winners")); }

QString ApiRoutes::SocialDeleteConversation(qint64 conversationId) {
    return path(SocialGetConversations, conversationId);
}
// Extends the address for sending by a query: conversation 12, before 340 and size 20 give
// "/api/v2/conversations/12/messages?before=340&size=20". The cursor is not optional, so it is
// always written.
QString ApiRoutes::SocialMessages(qint64 conversationId, qint64 before, int size) {
    return SocialSendMessage(conversationId) + QStringLiteral("?before=%1&size=%2").arg(before).arg(size);
}
QString ApiRoutes::SocialSendMessage(qint64 conversationId) {
    return path(SocialGetConversations, conversationId, Text("messages"));
}
QString ApiRoutes::RoomSendMessage(qint64 roomId) {
    return path(Text("/api/v2/rooms"), roomId, Text("messages"));
}
QString ApiRoutes::SocialEditMessage(qint64 conversationId, qint64 messageId) {
    return path(SocialGetConversations, conversationId, Text("messages"), messageId);
}
// Same address as for editing; the route alone does not tell the two operations apart.
QString ApiRoutes::SocialDeleteMessage(qint64 conversationId, qint64 messageId) {
    return SocialEditMessage(conversationId, messageId);
}
QString ApiRoutes::SocialReportMessage(qint64 conversationId, qint64 messageId) {
    return path(SocialGetConversations, conversationId, Text("messages"), messageId, Text("report"));
}
QString ApiRoutes::SocialReadConversation(qint64 conversationId) {
    return path(SocialGetConversations, conversationId, Text("read"));
}
QString ApiRoutes::SocialMembers(qint64 conversationId) {
    return path(SocialGetConversations, conversationId, Text("members"));
}
QString ApiRoutes::SocialRemoveMember(qint64 conversationId, int targetUserId) {
    return path(SocialGetConversations, conversationId, Text("members"), targetUserId);
}

QString ApiRoutes::GetInboxItem(qint64 id) { return path(InBoxBase, id); }

QString ApiRoutes::DailyCalendarGet() { return DailyCalendarBase; }
QString ApiRoutes::DailyCalendarClaim() { return path(DailyCalendarBase, Text("claim")); }
QString ApiRoutes::CoinMiningGet() { return CoinMiningBase; }
QString ApiRoutes::CoinMiningClaim() { return path(CoinMiningBase, Text("claim")); }
QString ApiRoutes::SocialMediaRewardsGet() { return SocialMediaRewardsBase; }
QString ApiRoutes::SocialMediaRewardsClaim(int id) { return path(SocialMediaRewardsBase, id, Text("claim")); }

// The mode is always written, even when it is empty, whereas a blank emoji drops its parameter. An
// emoji is sent as its UTF-8 bytes: U+1F600 becomes "%F0%9F%98%80".
QString ApiRoutes::StickerPacks(const QString& mode, const QString& emoji) {
    const QString route = StickerPacksBase + QLatin1String("?mode=") + escapedMode(mode);
    const QString wanted = emoji.trimmed();
    return wanted.isEmpty() ? route : route + QLatin1String("&emoji=") + escaped(wanted);
}
// Unlike in StickerPacks, a blank mode leaves out the whole query.
QString ApiRoutes::StickerPack(int packId, const QString& mode) {
    const QString route = path(StickerPacksBase, packId);
    return mode.trimmed().isEmpty() ? route : route + QLatin1String("?mode=") + escapedMode(mode);
}
QString ApiRoutes::StickerPackPurchase(int packId) {
    return path(StickerPacksBase, packId, Text("purchase"));
}
QString ApiRoutes::StickerById(int stickerId) { return path(StickersBase, stickerId); }
// The query starts inside the last part, and the mode is added outside path(), which would
// otherwise put a "/" before it.
QString ApiRoutes::StickerRecents(const QString& mode) {
    return path(StickersBase, Text("me/recents?mode=")) + escapedMode(mode);
}
QString ApiRoutes::StickerFavorites(const QString& mode) {
    return path(StickersBase, Text("me/favorites?mode=")) + escapedMode(mode);
}
// The id belongs to the path, so the query can only begin after it:
// "/api/v2/stickers/me/favorites/9?mode=...".
QString ApiRoutes::StickerFavoriteDelete(int stickerId, const QString& mode) {
    return path(StickersBase, Text("me/favorites"), stickerId) + QLatin1String("?mode=") + escapedMode(mode);
}
QString ApiRoutes::StickerCategories(const QString& mode) {
    return StickerCategoriesBase + QLatin1String("?mode=") + escapedMode(mode);
}
QString ApiRoutes::StickerCategoryStickers(int categoryId, const QString& mode) {
    return path(StickerCategoriesBase, categoryId, Text("stickers?mode=")) + escapedMode(mode);
}

// Size 20, no favorites filter, cursor 500 and search "ali" give
// "/api/v2/friends?size=20&favoritesOnly=false&before=500&search=ali".
QString ApiRoutes::FriendsList(std::optional<qint64> before, int size, bool favoritesOnly,
                               const QString& search) {
    const QString route = FriendsBase + QStringLiteral("?size=%1&favoritesOnly=%2")
                                            .arg(size)
                                            .arg(favoritesOnly ? Text("true") : Text("false"));
    // The search text is added after the arg() calls are done: an encoded "%20" in the pattern
    // would be taken for a place marker. It is not trimmed, so a search of spaces is sent as such.
    return page(route, before) + (search.isEmpty() ? QString() : QLatin1String("&search=") + escaped(search));
}
// "?size=" is always there, which is what page() needs to go on with "&".
QString ApiRoutes::FriendsIncoming(std::optional<qint64> before, int size) {
    return page(path(FriendsBase, Text("requests/incoming?size=")) + QString::number(size), before);
}
QString ApiRoutes::FriendsOutgoing(std::optional<qint64> before, int size) {
    return page(path(FriendsBase, Text("requests/outgoing?size=")) + QString::number(size), before);
}
QString ApiRoutes::FriendsBlocked(std::optional<qint64> before, int size) {
    return page(path(FriendsBase, Text("blocked?size=")) + QString::number(size), before);
}
// The query parameter is written even for an empty text, unlike the search in FriendsList.
QString ApiRoutes::FriendsSearch(const QString& query, std::optional<qint64> before, int size) {
    return page(path(FriendsBase, Text("search?size=")) + QString::number(size) + QLatin1String("&query=") +
                    escaped(query),
                before);
}
QString ApiRoutes::FriendsSummary() { return path(FriendsBase, Text("summary")); }
QString ApiRoutes::FriendsRelationship(int userId) { return path(FriendsBase, Text("relationship"), userId); }
QString ApiRoutes::FriendsRequests() { return path(FriendsBase, Text("requests")); }
QString ApiRoutes::FriendsRespond(qint64 requestId) { return path(FriendsBase, Text("requests"), requestId); }
// Cancelling and responding share the address of the request.
QString ApiRoutes::FriendsCancelRequest(qint64 requestId) { return FriendsRespond(requestId); }
QString ApiRoutes::FriendsUnfriend(int friendUserId) { return path(FriendsBase, friendUserId); }
QString ApiRoutes::FriendsFavorite(int friendUserId) {
    return path(FriendsBase, friendUserId, Text("favorite"));
}
QString ApiRoutes::FriendsMute(int friendUserId) { return path(FriendsBase, friendUserId, Text("mute")); }
// "blocks" takes no page; the paged listing is "blocked", built by FriendsBlocked.
QString ApiRoutes::FriendsBlocks() { return path(FriendsBase, Text("blocks")); }
QString ApiRoutes::FriendsUnblock(int targetUserId) {
    return path(FriendsBase, Text("blocks"), targetUserId);
}

QString ApiRoutes::InvitesMe() { return path(InvitesBase, Text("me")); }
QString ApiRoutes::InvitesHistory() { return path(InvitesBase, Text("history")); }
QString ApiRoutes::InvitesClaim() { return path(InvitesBase, Text("claim")); }
QString ApiRoutes::InvitesApply() { return path(InvitesBase, Text("apply")); }
QString ApiRoutes::UserReportsReasons() { return path(UserReportsBase, Text("reasons")); }
QString ApiRoutes::UserReportsSubmit() { return UserReportsBase; }
