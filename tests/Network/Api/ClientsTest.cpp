/*
 * Pins down what the API clients put on the wire and what they make of the answers. The cases on
 * ApiTest start real client coroutines, run the event loop in wait() until they end, and then
 * compare what the scripted server has received or what the log has gathered. The other cases call
 * static functions for routes, error records and the room decision, and need neither server nor
 * event loop. Requests and log lines pile up in the fixture, so a check that counts them has to
 * clear them first.
 */
#include "Core/Records/Model/Referral.h"
#include "Network/Api/ApiFixture.h"
#include "Network/Api/WebApi/ApiV2ErrorParser.h"
#include "Network/Api/WebApiClient/ApiRoutes.h"
#include "Network/Api/WebApiClient/AppApi.h"
#include "Network/Api/WebApiClient/CoinMiningApi.h"
#include "Network/Api/WebApiClient/CurrentRoomCheck.h"
#include "Network/Api/WebApiClient/DailyCalendarApi.h"
#include "Network/Api/WebApiClient/FriendApi.h"
#include "Network/Api/WebApiClient/InboxApi.h"
#include "Network/Api/WebApiClient/InviteApi.h"
#include "Network/Api/WebApiClient/ProfilePicturesApi.h"
#include "Network/Api/WebApiClient/ReferralPendingCode.h"
#include "Network/Api/WebApiClient/SocialFeaturesApi.h"
#include "Network/Api/WebApiClient/SocialMediaRewardApi.h"
#include "Network/Api/WebApiClient/StickerApi.h"
#include "Network/Api/WebApiClient/TicketMessageApi.h"
#include "Network/Api/WebApiClient/TokenApi.h"
#include "Network/Api/WebApiClient/UserApi.h"
#include "Network/Api/WebApiClient/UserReportsApi.h"
#include "Network/Api/WebApiClient/VelkApi.h"

#include <cmath>

// The calls capture the clients and records of the test by reference, so a case must run before
// the test body ends.
struct ClientCase {
    std::function<void()> call;
    // A body follows the path after one space, and a request without a body ends at its path.
    QByteArray request; //!< "METHOD path[ body]"; empty when nothing is to be sent
};

// Each call is compared with the whole text of what it sent, so the table also fixes field order,
// left-out fields and the inputs for which a client sends nothing.
TEST_F(ApiTest, OperationsAskTheRightRoutes) {
    // The table looks only at requests, so a reply without a body is enough for it.
    server.answer(ScriptedServer::response("204 No Content", "", ""));
    // The id equals the one in the fixture's token, so the signed-in user is 7 from either source.
    // The device GUID comes back in the first authenticate case.
    app.userData()->user = std::make_shared<User>(User{.Id = 7, .DeviceGuid = "guid"});
    FriendApi friends(app);
    SocialFeaturesApi social(app);
    StickerApi stickers(app);
    TicketMessageApi tickets(app);
    TokenApi tokens(app);
    UserApi users(app);
    VelkApi velk(app);
    InviteApi invites(app);
    // The 99 must not reach the server: the expected body has UserId 7, since the client puts the
    // signed-in user in its place.
    MessageTicket ticket{.UserId = 99, .Text = "help"};
    // One record serves two calls that pick different fields from it: UpdateUser sends just the
    // username, UpdateSetting just the music flag.
    const auto user = std::make_shared<User>(User{.Username = "ali", .Music = false});
    // Without an email address there is nowhere to send a code, so GetOtp has to end without a
    // request.
    const auto noUser = std::make_shared<User>();

    // Inputs are put in order before sending: a page size of -5 goes out as 30 and 500 as 100, a
    // search of 51 characters is cut to 50, and the mode " game " is trimmed. Reserved and
    // non-ASCII characters are percent-encoded as UTF-8. A blank mode, a missing member request, a
    // price without its unit, or a referral code of 33 characters sends nothing. Asking for user
    // 7, who is signed in, goes to "me" instead of the id.
    const ClientCase cases[] = {
        {[&] { wait(friends.GetFriendsAsync({}, -5, true, QString(51, 'a'))); },
         "GET /api/v2/friends?size=30&favoritesOnly=true&search=" + QByteArray(50, 'a')},
        {[&] { wait(friends.GetIncomingRequestsAsync(99, 500)); },
         "GET /api/v2/friends/requests/incoming?size=100&before=99"},
        {[&] { wait(friends.SearchUsersAsync({})); }, "GET /api/v2/friends/search?size=30&query="},
        {[&] { wait(friends.SearchUsersAsync("a &ب")); },
         "GET /api/v2/friends/search?size=30&query=a%20%26%D8%A8"},
        {[&] { wait(friends.AcceptRequestAsync(9)); },
         R"(PUT /api/v2/friends/requests/9 {"action":"accept"})"},
        {[&] { wait(friends.CancelRequestAsync(9)); }, "DELETE /api/v2/friends/requests/9"},
        {[&] { wait(friends.SetMuteAsync(4, true)); }, R"(PUT /api/v2/friends/4/mute {"value":true})"},
        {[&] { wait(friends.UnblockAsync(4)); }, "DELETE /api/v2/friends/blocks/4"},

        {[&] { wait(social.CreateInstantConversation({}, {}, 42)); },
         R"(POST /api/v2/conversations/instant {"targetUserId":42})"},
        {[&] { wait(social.GetMessages(3, 0, 30)); },
         "GET /api/v2/conversations/3/messages?before=0&size=30"},
        {[&] { wait(social.ReadConversation(3)); }, "POST /api/v2/conversations/3/read"},
        {[&] { wait(social.AddMember(5, {})); }, ""},
        {[&] { wait(social.AddMember(5, Velk::Model::Social::AddMemberRequest{.UserId = 6})); },
         R"(POST /api/v2/conversations/5/members {"targetUserId":6,"role":2})"},

        {[&] { wait(stickers.GetRecentsAsync(" ")); }, ""},
        {[&] { wait(stickers.GetRecentsAsync(" game ")); }, "GET /api/v2/stickers/me/recents?mode=game"},
        {[&] { wait(stickers.GetPackAsync(5)); }, "GET /api/v2/sticker-packs/5"},
        {[&] { wait(stickers.GetPackAsync(5, "normal")); }, "GET /api/v2/sticker-packs/5?mode=normal"},
        {[&] { wait(stickers.PurchasePackAsync(3, 100)); }, ""},
        {[&] { wait(stickers.PurchasePackAsync(3)); }, "POST /api/v2/sticker-packs/3/purchase"},
        {[&] { wait(stickers.PurchasePackAsync(3, 100, 2)); },
         R"(POST /api/v2/sticker-packs/3/purchase {"expectedPrice":100,"expectedMainUnitId":2})"},
        {[&] { wait(stickers.ReplaceFavoritesAsync("normal", {})); },
         R"(PUT /api/v2/stickers/me/favorites {"mode":"normal","stickerIds":[]})"},
        {[&] { wait(stickers.SendRoomStickerAsync(40, 7, 99)); },
         R"(POST /api/v2/rooms/40/messages {"typeId":11,"stickerId":7,"replyToMessageId":99})"},
        {[&] { wait(stickers.SendRoomTextAsync(40, "hi")); },
         R"(POST /api/v2/rooms/40/messages {"typeId":1,"body":"hi"})"},

        {[&] { wait(tickets.GetAllTicketCategory()); }, "POST /api/Ticket/GetAllCategoryTicket {}"},
        {[&] { wait(tickets.CreateNewTicket(ticket)); },
         R"(POST /api/Ticket/PostMessageTicket {"Id":0,"UserId":7,"Text":"help","RegisterDate":"0001-01-01T00:00:00","CategoryId":0})"},
        {[&] { wait(ReplayTicket::ReplyTo(tickets, 3, 7, "hi")); },
         R"(POST /api/Ticket/PostReplayTicket {"Id":0,"UserId":7,"MessageTicketId":3,"Text":"hi","RegisterDate":"0001-01-01T00:00:00"})"},
        {[&] { wait(Game::GetUserGameLevels(users, User{.Id = 9})); }, "GET /api/v2/users/9/game-levels"},
        {[&] { wait(Game::GetUserGames(users)); }, "GET /api/v2/users/7/game-levels"},

        {[&] { wait(tokens.AuthenticateDeviceAsync(12)); },
         R"(POST /api/v2/auth/authenticate {"deviceGuid":"guid","bundleVersionCode":12})"},
        {[&] {
             // The pending code is held outside the client and is used here because the argument
             // given for it is blank. It loses all its spaces and is upper-cased, so " ab c12 "
             // goes out as "ABC12".
             ReferralPendingCode::Set(" ab c12 ");
             wait(tokens.AuthenticateDeviceAsync({}, " ", "other"));
             // Clearing it keeps the code out of any later login in the same process.
             ReferralPendingCode::Clear();
         },
         R"(POST /api/v2/auth/authenticate {"deviceGuid":"other","referralCode":"ABC12"})"},
        {[&] { wait(tokens.UnmapDeviceAsync(4, "")); }, "POST /api/v2/auth/devices/4/unmap"},
        {[&] { wait(tokens.ChangePasswordAsync("new")); },
         R"(POST /api/v2/auth/password/change {"pass":"new"})"},
        {[&] { wait(tokens.GetOtp(GetOtpType::EmailAddress, noUser)); }, ""},
        {[&] {
             // An address is present, yet this code with a letter among its digits leads to no
             // request.
             const auto typed = std::make_shared<User>(User{.Email = "a@b", .EmailOtp = "12a4"});
             wait(tokens.VerifyOtp(GetOtpType::EmailAddress, typed));
         },
         ""},

        {[&] { wait(users.GetUserById(0)); }, "GET /api/v2/users/0"},
        {[&] { wait(users.GetUserById(7)); }, "GET /api/v2/users/me"},
        {[&] { wait(users.UpdateUser(user)); }, R"(PUT /api/v2/users/me {"username":"ali"})"},
        {[&] { wait(users.UpdateSetting(user)); }, R"(PUT /api/v2/users/me/settings {"music":false})"},
        {[&] { wait(users.UpdateProfileImage({})); }, ""},
        {[&] { wait(ProfilePicturesApi(app).EquipAsync(17)); },
         R"(PUT /api/v2/users/me {"profilePictureId":17})"},

        {[&] { wait(velk.GetUserMainUnits(123)); }, "GET /api/v2/market/me/wallet"},
        {[&] { wait(velk.AddUserLuckySpinner({})); }, R"(POST /api/v2/spinner/claim {"luckySpinnerId":0})"},
        {[&] { wait(velk.AddUserVideoAd({})); },
         R"(POST /api/v2/video-ad/claim {"videoAdsId":0,"videoAdsDetailsId":0})"},
        {[&] { wait(velk.AddReportBug({})); }, ""},
        {[&] { wait(velk.AddReportBug(ReportBug{.IdReportBugCategory = 2, .Body = "b", .IdUser = 7})); },
         R"(POST /api/v2/bug-reports {"categoryId":2,"body":"b"})"},
        {[&] { wait(velk.GetLotteryTickets(3)); }, "GET /api/v2/lottery/3/tickets"},
        {[&] { wait(velk.GetMainUnit()); }, "POST /api/Market/GetMainUnit {}"},

        {[&] { wait(CoinMiningApi(app).ClaimCoinMiningAsync()); }, "POST /api/v2/coin-mining/claim"},
        {[&] { wait(DailyCalendarApi(app).ClaimDailyCalendarAsync()); }, "POST /api/v2/daily-calendar/claim"},
        {[&] { wait(SocialMediaRewardApi(app).ClaimSocialMediaRewardAsync(3)); },
         "POST /api/v2/social-media-rewards/3/claim"},
        {[&] { wait(InboxApi(app).GetInboxItemDetail(5'000'000'000)); }, "GET /api/v2/inbox/5000000000"},
        {[&] { wait(invites.ClaimInviteRewardsAsync()); }, "POST /api/v2/invites/claim {}"},
        {[&] { wait(invites.ApplyReferralCodeAsync(QString(33, 'a'))); }, ""},
        {[&] { wait(invites.ApplyReferralCodeAsync(" ab c12")); },
         R"(POST /api/v2/invites/apply {"code":"ABC12"})"},
        {[&] {
             // The source type goes out as its number, 3 for Message, while the source id stays a
             // JSON string.
             wait(UserReportsApi(app).SubmitReportAsync(4, 1, Velk::Model::Friend::ReportSourceType::Message,
                                                        "8"));
         },
         R"(POST /api/v2/user-reports {"reportedUserId":4,"reasonCode":1,"sourceType":3,"sourceId":"8"})"},
    };
    // An exception from a client passes through wait() and ends the whole test, so the remaining
    // cases would not run.
    for (const ClientCase& test : cases) {
        // The server keeps adding to this list; without the clearing, each case would also see the
        // requests of those before it.
        server.requests.clear();
        // The call returns only once its task has ended, so the requests can be read straight
        // after it.
        test.call();
        QByteArray sent;
        // All requests are joined without a separator. A call that sent a second one would
        // therefore fail its case, and one that sent none leaves the text empty.
        for (const ReceivedRequest& request : server.requests)
            sent += request.method + ' ' + request.path + (request.body.isEmpty() ? "" : " " + request.body);
        EXPECT_EQ(sent, test.request) << sent.toStdString() << "\nfor " << test.request.toStdString();
    }
    // The scripted reply has no body to carry an error code, so 2030 for a blank code must come
    // from the client itself.
    EXPECT_EQ(wait(invites.ApplyReferralCodeAsync(" ")).ErrorCode(), 2030);
    // There is no wait() here: the exception has to leave the call itself, not a task that is
    // awaited later.
    EXPECT_THROW(friends.SetMute(1, 2, true), NotImplementedError);
}

// Query parts without a value are left out, and the question mark goes with the last of them.
TEST(ApiRoutes, QueriesHoldWhatIsGiven) {
    // An empty name counts as not given, just like a null one.
    EXPECT_EQ(ApiRoutes::UsersV2Lookup({}, {}, ""), "/api/v2/users/lookup");
    EXPECT_EQ(ApiRoutes::UsersV2Lookup(5, {}, "a b"), "/api/v2/users/lookup?id=5&name=a%20b");
    // A single space is a value here: the lookup neither trims nor drops it, but encodes it as
    // %20.
    EXPECT_EQ(ApiRoutes::UsersV2Lookup({}, " ", {}), "/api/v2/users/lookup?username=%20");
    // The mode is the exception to leaving out: its key stays even when it has no value.
    EXPECT_EQ(ApiRoutes::StickerPacks({}), "/api/v2/sticker-packs?mode=");
    // Unlike the lookup, this route trims both of its values.
    EXPECT_EQ(ApiRoutes::StickerPacks(" chat ", " x "), "/api/v2/sticker-packs?mode=chat&emoji=x");
    // The order in the query is fixed by the route and differs from that of the arguments: the 99
    // given first comes third, as "before".
    EXPECT_EQ(ApiRoutes::FriendsList(99, 20, false, "ab"),
              "/api/v2/friends?size=20&favoritesOnly=false&before=99&search=ab");
    EXPECT_EQ(ApiRoutes::StickerFavoriteDelete(4, "game"), "/api/v2/stickers/me/favorites/4?mode=game");
}

// These calls return plain values that have no room for an error, so the log is where the reason
// of a failure shows.
TEST_F(ApiTest, PlainValuesLogWhatWentWrong) {
    // The "msg" of the body, not the status text "Broken", is what ends up in the log line.
    server.answer(ScriptedServer::response("500 Broken", R"({"msg":"no"})", ""));
    EXPECT_TRUE(wait(TicketMessageApi(app).GetAllTicketsBy(7)).isNull());
    EXPECT_TRUE(isLogged("[TicketMessageApi] Http (HTTP 500): no"));
    EXPECT_FALSE(wait(AppApi(app).CheckInternetConnectionAsync()));
    EXPECT_TRUE(isLogged("[AppApi] Http (HTTP 500): no"));

    // With nobody listening any more, the next failures are of the kind Network instead of Http.
    server.close();
    // The Http lines logged above would otherwise break the check for an empty log.
    lines.clear();
    EXPECT_FALSE(wait(AppApi(app).CheckInternetConnectionAsync()));
    // Being offline is an ordinary answer to the connection check, so it logs nothing, whereas the
    // HTTP 500 above was logged.
    EXPECT_EQ(lines, QStringList());
    EXPECT_FALSE(wait(AppApi(app).GetVelkRelease()));
    // Other calls do report a lost connection, and exactly once.
    EXPECT_EQ(lines.filter("[AppApi] Network").size(), 1);
}

// Whether the parser converts and whether it hands out a record are checked apart, since a record
// can come with a false result.
struct ErrorCase {
    int code;
    QString body;
    bool converts;
    std::optional<int> id; //!< of the record handed out
    QString title = {};
};

TEST(ApiV2ErrorParser, FindsTheServersError) {
    // A code already in the result wins, so 2030 converts although its body "{" is no valid JSON.
    // Otherwise the body's code counts, and an empty "msg" falls back on the failure's own text. A
    // code of 0 is no error code: that row gives false, but still a record with id 0. The older
    // shape with "id" and "title" converts too, while HTML, null and an empty body give no record.
    const ErrorCase cases[] = {
        {2030, "{", true, 2030, "text"},
        {0, R"({"code":1105,"msg":""})", true, 1105, "text"},
        {0, R"({"code":1105,"msg":"own"})", true, 1105, "own"},
        {0, R"({"status":400,"code":0,"msg":"own"})", false, 0},
        {0, R"({"id":12,"title":"old"})", true, 12, "old"},
        {0, "<html>", false, {}},
        {0, "null", false, {}},
        {0, "", false, {}},
    };
    for (const ErrorCase& test : cases) {
        SCOPED_TRACE(test.body.toStdString());
        const auto failure = ApiResult<User>::Fail(ApiErrorKind::Http, "text", 400, test.body, test.code);
        // A new optional for each case keeps the record of one row from passing for that of the
        // next.
        std::optional<Response> error;
        EXPECT_EQ(ApiV2ErrorParser::TryToResponse(failure, error), test.converts);
        EXPECT_EQ(error ? std::optional(error->id) : std::nullopt, test.id);
        // Rows without a title expect an empty one, which holds both for no record and for a
        // record with an empty title.
        EXPECT_EQ(error ? error->title : QString(), test.title);
    }
    std::optional<Response> error;
    // A success has no error to convert, even when its value is empty.
    EXPECT_FALSE(ApiV2ErrorParser::TryToResponse(ApiResult<User>::Ok({}), error));
    EXPECT_EQ(ApiResult<User>::Fail(ApiErrorKind::Http, "HTTP 404", 404).ToString(),
              "ApiResult<User>.Fail(Http, status=404, error=HTTP 404)");
    // The type is named by what the pointer holds, and a success made without a status reports
    // 200.
    EXPECT_EQ(ApiResult<std::shared_ptr<User>>::Ok({}).ToString(), "ApiResult<User>.Ok(status=200)");
}

// Leaving is decided only on a clear answer; when the answer is lacking or incomplete, the check
// asks again.
TEST(CurrentRoomCheck, DecidesByPhaseAndRoom) {
    using Decision = CurrentRoomCheck::Decision;
    const auto room = std::make_shared<Room>();
    // Not being in a room outweighs the phase and the room given with it. The phase is compared
    // without regard to case, as "CLOSED" and "Playing" show. Playing needs the room's record to
    // start, so without one the decision is Retry. Another phase, or none, means Stay.
    const std::pair<CurrentRoomResponse, Decision> cases[] = {
        {{.InRoom = false, .Phase = "playing", .Room = room}, Decision::Leave},
        {{.InRoom = true, .Phase = "CLOSED"}, Decision::Leave},
        {{.InRoom = true, .Phase = "Playing", .Room = room}, Decision::Start},
        {{.InRoom = true, .Phase = "playing"}, Decision::Retry},
        {{.InRoom = true, .Phase = "waiting"}, Decision::Stay},
        {{.InRoom = true}, Decision::Stay},
    };
    using Answer = ApiResult<CurrentRoomResponse>;
    for (const auto& [answer, decision] : cases)
        EXPECT_EQ(CurrentRoomCheck::Decide(Answer::Ok(answer)), decision) << answer.Phase.toStdString();
    // An empty answer and a failed request must not throw the player out, so both give Retry, not
    // Leave.
    EXPECT_EQ(CurrentRoomCheck::Decide(Answer::Ok({})), Decision::Retry);
    EXPECT_EQ(CurrentRoomCheck::Decide(Answer::Fail(ApiErrorKind::Auth, "x")), Decision::Retry);

    // The entries can be null because only their number is checked.
    const auto previous = std::make_shared<Room>(Room{.Presents = {nullptr, nullptr}});
    CurrentRoomCheck::KeepPresents(previous, room);
    EXPECT_EQ(room->Presents.size(), 2);
    // The room now has two presents of its own; the single one of this previous room neither
    // replaces them nor is added.
    CurrentRoomCheck::KeepPresents(std::make_shared<Room>(Room{.Presents = {nullptr}}), room);
    EXPECT_EQ(room->Presents.size(), 2);
}
