/*
 * Collects the addresses of the server's operations in one place, so that the API classes name an
 * operation instead of spelling out its path. Fixed routes are compile-time views of string
 * literals; they allocate nothing and stay valid for the whole run. Routes with ids or queries are
 * functions that build a new QString per call, often on one of the "Base" constants. Several names
 * are aliases of another constant, so changing a path changes it for all its aliases. An alias has
 * to be declared below the constant it copies.
 */
#pragma once

#include <QLatin1StringView>
#include <QString>

#include <optional>

//! All routes of the server, relative to its address. "me" in a route stands for the user of the access
//! token. `mode` is one of StickerMode.
struct ApiRoutes {
    using Route = QLatin1StringView;

    // tools and release
    static constexpr Route CheckConnection{"/api/v2/tools/ping"};
    // Has its own path beside GetServerNow; the two are not aliases and cannot be swapped freely.
    static constexpr Route GetUtcNow{"/api/v2/tools/utc-now"};
    static constexpr Route GetServerNow{"/api/v2/tools/now"};
    // AppApi::GetVelkRelease asks this without an access token, so it can be called before anybody
    // has signed in.
    static constexpr Route CheckVersionApk{"/api/v2/release"};

    // games and rooms
    static constexpr Route GameConfig{"/api/v2/game/config"};
    static constexpr Route GameLeaderboard{"/api/v2/game/leaderboard"};
    // This and the next two names lead to one and the same address, so the answer holds the whole
    // game configuration, whichever name was used.
    static constexpr Route GetAllGame = GameConfig;           //!< use GameConfig
    static constexpr Route GetRoomConfigDefault = GameConfig; //!< use GameConfig
    static constexpr Route GetQuickMatchConfig = GameConfig;  //!< use GameConfig
    // Takes no id: the room is found by the access token.
    static constexpr Route RoomsMeCurrent{"/api/v2/rooms/me/current"};
    static constexpr Route GetBot{"/api/v2/bots"};
    // The id ends the path: game 3 gives "/api/v2/game/length/3".
    static QString GameLength(int gameId);

    // authentication
    static constexpr Route AuthV2Authenticate{"/api/v2/auth/authenticate"};
    static constexpr Route AuthV2Refresh{"/api/v2/auth/refresh"};
    // Sending and verifying have separate routes for each channel, so a change to the email pair
    // leaves the phone pair as it is.
    static constexpr Route AuthV2OtpSendEmail{"/api/v2/auth/otp/send/email"};
    static constexpr Route AuthV2OtpVerifyEmail{"/api/v2/auth/otp/verify/email"};
    static constexpr Route AuthV2OtpSendPhone{"/api/v2/auth/otp/send/phone"};
    static constexpr Route AuthV2OtpVerifyPhone{"/api/v2/auth/otp/verify/phone"};
    static constexpr Route AuthV2PasswordChange{"/api/v2/auth/password/change"};
    static constexpr Route AuthV2LoginEmail{"/api/v2/auth/login/email"};
    static constexpr Route AuthV2LoginSms{"/api/v2/auth/login/sms"};
    static constexpr Route AuthV2LoginUser{"/api/v2/auth/login/user"};
    // Also the base of AuthV2DeviceUnmap, so a change here moves that route too.
    static constexpr Route AuthV2Devices{"/api/v2/auth/devices"};
    static constexpr Route Authenticate = AuthV2Authenticate;      //!< use AuthV2Authenticate
    static constexpr Route RefreshToken = AuthV2Refresh;           //!< use AuthV2Refresh
    // Leads to the login by email, although the name mentions no channel.
    static constexpr Route GetOtp = AuthV2LoginEmail;              //!< use the TokenApi::Switch... operations
    static constexpr Route UpdatePhoneNumber = AuthV2OtpSendPhone; //!< use TokenApi::SendBindPhoneOtpAsync
    static constexpr Route UpdateEmail = AuthV2OtpSendEmail;       //!< use TokenApi::SendBindEmailOtpAsync
    // Device 5 gives "/api/v2/auth/devices/5/unmap".
    static QString AuthV2DeviceUnmap(int deviceId);

    // users
    static constexpr Route UsersV2Me{"/api/v2/users/me"};
    // UpdateUserSetting returns this one as well.
    static constexpr Route UsersV2MeSettings{"/api/v2/users/me/settings"};
    static constexpr Route UsersV2MeSessions{"/api/v2/users/me/sessions"};
    static constexpr Route UsersV2MeProfilePictures{"/api/v2/users/me/profile-pictures"};
    // Lies outside "/api/v2", so a common change of that prefix must not touch it.
    static constexpr Route ProfileImageUpload{"/api/User/ProfileImageUpload"};
    // UsersV2Lookup puts its "?" right behind this path, so it must not carry a query of its own.
    static constexpr Route GetUser{"/api/v2/users/lookup"}; //!< use UsersV2Lookup
    static constexpr Route UpdateUser = UsersV2Me;          //!< use UsersV2Me
    static constexpr Route AddSession = UsersV2MeSessions;  //!< use UsersV2MeSessions
    // Names the route of the signed-in user as a whole; the path for levels alone needs an id and
    // comes from UsersV2GameLevels.
    static constexpr Route UserGameLevels = UsersV2Me;      //!< use UsersV2GameLevels
    // Takes an id and so can name a user other than the one of the access token, which UsersV2Me
    // cannot.
    static QString UsersV2ById(int userId);
    static QString UsersV2GameLevels(int userId);
    // The id has no effect on the result, which is always UsersV2MeSettings.
    static QString UpdateUserSetting(int userId);
    //! Only what is given goes into the query; texts that are null or empty are not.
    static QString UsersV2Lookup(std::optional<int> id, const QString& username, const QString& name);

    // market
    static constexpr Route MarketConfig{"/api/v2/market/config"};
    // Also what GetUserMainUnits returns, whatever id it is given.
    static constexpr Route MarketWallet{"/api/v2/market/me/wallet"};
    static constexpr Route MarketContentPurchase{"/api/v2/market/content/purchase"};
    static constexpr Route AddTransactionContentItem = MarketContentPurchase; //!< use MarketContentPurchase
    // From here to GetTransactionContentItem the paths lie below "/api/Market" and have no version
    // part.
    static constexpr Route GetMainUnit{"/api/Market/GetMainUnit"};
    static constexpr Route GetGameContent{"/api/Market/GetGameContent"};
    static constexpr Route GetMarketPlatform{"/api/Market/GetMarketPlatform"};
    static constexpr Route GetUserGameContent{"/api/Market/GetUserGameContent"};
    static constexpr Route GetTransactionDailyMainUnit{"/api/Market/GetTransactionDailyMainUnit"};
    static constexpr Route AddTransactionDailyMainUnit{"/api/Market/AddTransactionDailyMainUnit"};
    static constexpr Route AddUserWinReward{"/api/Market/AddUserWinReward"};
    static constexpr Route GetContentShopItem{"/api/Market/GetContentShopItem"};
    static constexpr Route GetTransactionContentItem{"/api/Market/GetTransactionContentItem"};
    // The id has no effect; to read another user's wallet is not possible with it.
    static QString GetUserMainUnits(int userId); //!< use MarketWallet

    // chests, video ads, lucky spinner
    static constexpr Route ChestConfig{"/api/v2/chest/config"};
    static constexpr Route GetChest{"/api/Market/GetChest"};
    static constexpr Route GetChestDetails{"/api/Market/GetChestDetails"};
    static constexpr Route GetChestDetailsWeight{"/api/Market/GetChestDetailsWeight"};
    static constexpr Route GetChestGame{"/api/Market/GetChestGame"};
    static constexpr Route VideoAdConfig{"/api/v2/video-ad/config"};
    static constexpr Route AddUserVideoAd{"/api/v2/video-ad/claim"};
    // Begins with a small "g" after the slash, unlike GetChest. Case counts in URL paths, so the
    // spelling has to stay as it is.
    static constexpr Route GetVideoAd{"/api/Market/getVideoAd"};
    static constexpr Route GetVideoAdsDetail{"/api/Market/getVideoAdsDetail"};
    static constexpr Route SpinnerConfig{"/api/v2/spinner/config"};
    static constexpr Route AddUserLuckySpinner{"/api/v2/spinner/claim"};
    // Small "g" here and in the next path as well.
    static constexpr Route GetLuckySpinner{"/api/Market/getLuckySpinner"};
    static constexpr Route GetLuckySpinnerDetail{"/api/Market/getLuckySpinnerDetail"};

    // bug reports and tickets
    static constexpr Route ReportConfig{"/api/v2/bug-reports/config"};
    // GetReportBug has the same address, so the HTTP method has to tell sending a report from
    // reading them.
    static constexpr Route AddReportBug{"/api/v2/bug-reports"};
    static constexpr Route GetReportBug = AddReportBug;
    static constexpr Route GetReportBugCategory = ReportConfig; //!< use ReportConfig
    static constexpr Route GetAllTicketCategory{"/api/Ticket/GetAllCategoryTicket"};
    static constexpr Route CreateTicketMessage{"/api/Ticket/PostMessageTicket"};
    static constexpr Route GetAllTicket{"/api/Ticket/GetMessageTicketAdvanced"};
    static constexpr Route GetAllTicketReply{"/api/Ticket/GetReplayTicketAdvanced"};
    static constexpr Route SendTicketReply{"/api/Ticket/PostReplayTicket"};
    // Differs from GetAllTicket by a single letter, "GetMessages..." against "GetMessage...", so
    // the two are easily mixed up.
    static constexpr Route GetTicketByUserId{"/api/Ticket/GetMessagesTicketAdvanced"};

    // lotteries
    static constexpr Route LotteryBase{"/api/v2/lottery"};
    static QString LotteryGetAll();
    static QString LotteryGetDetailed();
    static QString LotteryGetById(int id);
    static QString LotteryGetTickets(int id);
    static QString LotteryGetLeaderboard(int id);
    static QString LotteryGetWinner();
    static QString LotteryGetWinners();

    // conversations
    static constexpr Route SocialCreateConversation{"/api/v2/conversations"};
    // Creating and listing share one address. The functions below build on this name, so a new
    // path here moves the messages and members of conversations too, but not
    // SocialInstantConversation, which spells out its own.
    static constexpr Route SocialGetConversations = SocialCreateConversation;
    static constexpr Route SocialInstantConversation{"/api/v2/conversations/instant"};
    static QString SocialDeleteConversation(qint64 conversationId);
    // The cursor is required here, unlike in the friends listings, so the caller must have a value
    // for the first page too.
    static QString SocialMessages(qint64 conversationId, qint64 before, int size);
    static QString SocialSendMessage(qint64 conversationId);
    // Rooms have a path of their own, "/api/v2/rooms/<id>/messages"; a room id is not a
    // conversation id.
    static QString RoomSendMessage(qint64 roomId);
    static QString SocialEditMessage(qint64 conversationId, qint64 messageId);
    // Gives the same string as SocialEditMessage for the same ids.
    static QString SocialDeleteMessage(qint64 conversationId, qint64 messageId);
    static QString SocialReportMessage(qint64 conversationId, qint64 messageId);
    static QString SocialReadConversation(qint64 conversationId);
    static QString SocialMembers(qint64 conversationId);
    // The first id is the conversation, the second the user. Swapping them still compiles, since
    // an int widens to qint64.
    static QString SocialRemoveMember(qint64 conversationId, int targetUserId);

    // inbox, notifications, analytics (that one at the analytics server)
    static constexpr Route InBoxBase{"/api/v2/inbox"};
    static constexpr Route NotificationSchedule{"/api/v2/notifications/schedule"};
    static constexpr Route NotificationScheduleGet = NotificationSchedule;
    static constexpr Route AnalyticsPostEvent{"/api/Event"};
    static QString GetInboxItem(qint64 id);

    // rewards
    static constexpr Route DailyCalendarBase{"/api/v2/daily-calendar"};
    static constexpr Route CoinMiningBase{"/api/v2/coin-mining"};
    static constexpr Route SocialMediaRewardsBase{"/api/v2/social-media-rewards"};
    static QString DailyCalendarGet();
    static QString DailyCalendarClaim();
    static QString CoinMiningGet();
    static QString CoinMiningClaim();
    static QString SocialMediaRewardsGet();
    // The id comes before "claim", as each reward is claimed by itself:
    // "/api/v2/social-media-rewards/4/claim".
    static QString SocialMediaRewardsClaim(int id);

    // stickers
    static constexpr Route StickerPacksBase{"/api/v2/sticker-packs"};
    static constexpr Route StickersBase{"/api/v2/stickers"};
    static constexpr Route StickerCategoriesBase{"/api/v2/sticker-categories"};
    // The same path as StickerFavorites, but without the mode in the query.
    static constexpr Route StickerFavoritesReplace{"/api/v2/stickers/me/favorites"};
    // Pass the emoji as plain text; it is trimmed and encoded here. A blank one leaves the filter
    // out.
    static QString StickerPacks(const QString& mode, const QString& emoji = {});
    // A blank mode gives the path without a query.
    static QString StickerPack(int packId, const QString& mode = {});
    static QString StickerPackPurchase(int packId);
    static QString StickerById(int stickerId);
    static QString StickerRecents(const QString& mode);
    static QString StickerFavorites(const QString& mode);
    static QString StickerFavoriteDelete(int stickerId, const QString& mode);
    static QString StickerCategories(const QString& mode);
    static QString StickerCategoryStickers(int categoryId, const QString& mode);

    // friends; `before` is the cursor of the page to go on from
    static constexpr Route FriendsBase{"/api/v2/friends"};
    // Without a cursor the parameter is left out, and so is an empty search text. The flag is
    // always sent, as "true" or "false".
    static QString FriendsList(std::optional<qint64> before, int size, bool favoritesOnly,
                               const QString& search);
    static QString FriendsIncoming(std::optional<qint64> before, int size);
    static QString FriendsOutgoing(std::optional<qint64> before, int size);
    static QString FriendsBlocked(std::optional<qint64> before, int size);
    // The text must come unescaped: encoding it beforehand would turn "%20" into "%2520".
    static QString FriendsSearch(const QString& query, std::optional<qint64> before, int size);
    static QString FriendsSummary();
    static QString FriendsRelationship(int userId);
    static QString FriendsRequests();
    // Takes the id of the request, not of the user who sent it; FriendsUnfriend and its neighbours
    // take user ids.
    static QString FriendsRespond(qint64 requestId);
    // Same address as FriendsRespond.
    static QString FriendsCancelRequest(qint64 requestId);
    static QString FriendsUnfriend(int friendUserId);
    static QString FriendsFavorite(int friendUserId);
    static QString FriendsMute(int friendUserId);
    // Not the listing: FriendsBlocked is the one that takes a cursor and a size.
    static QString FriendsBlocks();
    static QString FriendsUnblock(int targetUserId);

    // invites and user reports
    static constexpr Route InvitesBase{"/api/v2/invites"};
    // UserReportsSubmit returns this address itself; only the reasons lie below it.
    static constexpr Route UserReportsBase{"/api/v2/user-reports"};
    static QString InvitesMe();
    static QString InvitesHistory();
    static QString InvitesClaim();
    static QString InvitesApply();
    static QString UserReportsReasons();
    static QString UserReportsSubmit();
};
