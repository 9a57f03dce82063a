/*
 * Holds the records to the exact JSON that is exchanged with servers. Each sample is read into its
 * record type and written again, and the two texts must be identical. That fixes the spelling and
 * order of keys, the format of times and which members are left out. Two further tests cover what
 * freshly made records write and how a balance reads its doubled names. A record that gains, loses
 * or moves a member needs its sample changed along with it.
 */
#include "Core/Records/GameResult.h"
#include "Core/Records/LotteryLeaderboard.h"
#include "Core/Records/Message.h"
#include "Core/Records/Model/Friend.h"
#include "Core/Records/Model/Leaderboard.h"
#include "Core/Records/Model/Social.h"
#include "Core/Records/Response.h"
#include "Core/Records/Serializer.h"
#include "Core/Records/UserData.h"

#include <gtest/gtest.h>

using namespace Velk::Model;

namespace {

// Reads a text into an R and writes it back. Names are matched in any case when read, so a
// misspelled case such as id for Id only shows in the text that comes out.
template <class R>
QByteArray throughRecord(const QByteArray& json) {
    // Null members are left out on writing and unknown ones are skipped on reading. A sample
    // therefore comes back whole only if it holds no nulls and the record knows each of its keys.
    return Serializer::SerializeUtf8(Serializer::Deserialize<R>(json));
}

// One row of the table. Plain pointers and a function pointer let records of unrelated types share
// a single array and a single loop.
struct Sample {
    const char* name;
    // Points to throughRecord for one record type, so the type is fixed in the table and the loop
    // needn't know it.
    QByteArray (*through)(const QByteArray&);
    // The text must be in the form the serializer writes: no spaces, and members in the order of
    // the record. Times keep the form they came in, with Z, with +00:00 or without a zone, and
    // with a fraction of one, three or seven digits. An empty text stays in the output while a
    // null one vanishes, which is why one user in the room sample has a Username of "" and the
    // other has none.
    const char* json;
};

// What servers send and expect, key for key
const Sample samples[] = {
    {"a room with everything", &throughRecord<Room>,
     R"({"Id":9007199254740993,"GameId":9,"CreatorUserId":17,"RoomLevel":3,"IsPrivate":false,"IsChat":true,)"
     R"("IsVoice":true,"IsShow":true,"CreateRoomDateTime":"2024-05-06T07:08:09.1234567Z",)"
     R"("CloseRoomDateTime":"2024-05-06T09:08:09Z","StartGameDateTime":"2024-05-06T07:10:00.5Z",)"
     R"("EndGameDateTime":"2024-05-06T08:00:00Z","MinPlayerNumber":16,"MaxPlayerNumber":16,"GameMode":32,)"
     R"("DifficultyGrade":2,"GameType":1,"GameRound":7,"SeatCounter":1,"ReadyCounter":1,"StarterUserId":17,)"
     R"("AdminUserId":17,"ChestId":4,"GameLengthId":5,"IsBot":true,"IsQuickMatch":false,"StarterChairNum":0,)"
     R"("Presents":[{"Id":1,"RoomId":9007199254740993,"UserId":17,"ChairNumber":0,"IsSeat":true,"IsReady":true,)"
     R"("EnterRoomDateTime":"2024-05-06T07:08:10","ExitRoomDateTime":"2024-05-06T08:08:10",)"
     R"("BlockPlayerDateTime":"2024-05-06T08:08:11","Score":-5,"GameResult":1,"TeamNumber":2,"IsLottery":true,)"
     R"("user":{"Id":17,"RegisterDateTime":"2020-01-01T00:00:00","StartDateTime":"0001-01-01T00:00:00",)"
     R"("IsActiveAccount":true,"typeUser":2,"getOtpType":0}}],)"
     R"("CreatorUser":{"Id":17,"Username":"","RegisterDateTime":"2020-01-01T00:00:00",)"
     R"("StartDateTime":"0001-01-01T00:00:00","IsActiveAccount":true,"typeUser":0,"getOtpType":0}})"},
    {"a user with everything", &throughRecord<User>,
     R"({"Id":17,"Username":"sara","PhoneNumber":"09120000000","PhoneNumberNotConfirmed":"09120000001",)"
     R"("PhoneNumberOtp":"1","PhoneNumberOtpExp":"2024-01-01T00:00:00Z","Email":"a@b.ir",)"
     R"("EmailNotConfirmed":"c@d.ir","EmailOtp":"2","EmailOtpExp":"2024-01-01T00:00:00Z",)"
     R"("RegisterDateTime":"2020-01-01T00:00:00Z","Name":"سارا","Description":"d",)"
     R"("BirthDate":"1990-01-01T00:00:00","Gender":2,"Avatar":"a\\b.png","Language":"fa","TimeZone":"Asia/Tehran",)"
     R"("SoundEffect":true,"Music":false,"ReferralCode":"R","UserScore":1,"UserCoin":9007199254740993,"UserGem":3,)"
     R"("UserLevel":4,"IsOnline":true,"LastOnlineDateTime":"2024-01-01T00:00:00Z","IsBlocked":false,)"
     R"("BlockDateTime":"2024-01-01T00:00:00Z","UnblockDateTime":"2024-01-01T00:00:00Z","IsDisable":false,)"
     R"("DisableDateTime":"2024-01-01T00:00:00Z","IsDelete":false,"DeleteDateTime":"2024-01-01T00:00:00Z",)"
     R"("DeviceGuid":"g","BundleVersionCode":1000000,"StartDateTime":"2024-01-01T00:00:00Z",)"
     R"("IsActiveAccount":true,"FavoriteFriends":[],"BlockedFriends":[],)"
     R"("Friends":[{"UserId":17,"FriendId":18,"FriendStatusId":1,"StatusChangeDateTime":"2024-01-01T00:00:00Z",)"
     R"("Mute":false,"Favorite":true,"Username":"u","Name":"n","Description":"d","Avatar":"a","IsOnline":true,)"
     R"("LastOnlineDateTime":"2024-01-01T00:00:00Z"}],"RequestFriends":[],"ResultFriendList":[],"MutedFriends":[],)"
     R"("UserGameLevel":[{"Id":1,"UserId":17,"GameId":9,"GameLevel":8,"Played":4,"Winner":2,"GameRank":1,)"
     R"("GameScore":100}],"UserIp":"::1","UserMacAddress":"m","userHost":"h","achivements":[{}],"typeUser":1,)"
     R"("getOtpType":3})"},
    {"a game with everything", &throughRecord<Game>,
     R"({"Id":9,"Name":"Hokm","MarketPlatform":1,"MinAppVersionToRun":0,"MaxAppVersionToRun":1001001,)"
     R"("GameMode":32,"DifficultyGrade":28,"PlayerNumber":16,"GameType":1,"GameRound":168,"Icon":"i",)"
     R"("Background":"b","Banner":"n","State":1,"Priority":2,"Chest":3,)"
     R"("gameLengths":[{"Id":1,"GameId":9,"LengthTime":15000,"MinLengthTime":1,"MaxLengthTime":2,)"
     R"("BotMinLengthTime":3,"BotMaxLengthTime":4,"FirstLengthTime":5,"EveryActionLengthTime":6,)"
     R"("EndTurnLengthTime":7,"EndRoundLengthTime":8}],"room":{"Id":1,"GameId":9,"CreatorUserId":0},)"
     R"("Round":[3,5,7],"players":[],"user":{"Id":0,"RegisterDateTime":"0001-01-01T00:00:00",)"
     R"("StartDateTime":"0001-01-01T00:00:00","IsActiveAccount":false,"typeUser":0,"getOtpType":0}})"},
    {"results", &throughRecord<QList<GameResult>>,
     R"([{"Id":1,"RoomId":2,"UserId":3,"ChairNumber":0,"Rank":1,"Level":2,"Score":30,"GameState":3,)"
     R"("InsertDateTime":"2024-01-01T00:00:00Z","GameId":9,"StandingPriority":1,"IsLottery":true,)"
     R"("prizeGameResults":[{"Id":1,"GameResultId":1,"MainUnitId":1,"Amount":500}]}])"},
    {"a balance", &throughRecord<UserMainUnit>,
     R"({"Id":1,"IdUser":5,"IdMainUnit":2,"Amount":100,"UserId":5,"MainUnitId":2})"},
    {"a chat message in a room", &throughRecord<Message>,
     R"({"Id":0,"SenderId":5,"SenderName":"","ConversationId":0,"RoomId":8,"ReplyToMessageId":3,)"
     R"("ReplyToMessage":{"Id":3,"SenderId":6,"SenderName":"s","ConversationId":0,"MessageType":"Text",)"
     R"("typeId":1,"Body":"b","SentAt":"2024-01-01T00:00:00Z","IsDeleted":false},"MessageType":"Text",)"
     R"("typeId":11,"Body":"","sticker":{"v":1,"stickerId":2,"stickerPackId":3,"imageUrl":"https://x/y.png"},)"
     R"("SentAt":"2024-01-01T00:00:00Z","IsDeleted":false})"},
    {"a page of messages", &throughRecord<Social::MessageListResponse>,
     R"({"Messages":[{"Id":7,"SenderId":5,"SenderName":"s","ConversationId":4,"ReplyToMessage":{"Id":6,)"
     R"("SenderId":1,"ConversationId":4,"MessageType":"Text","typeId":0,"IsDeleted":true},"MessageType":"Sticker",)"
     R"("typeId":10,"sticker":{"v":1,"stickerId":2,"stickerPackId":3},"SentAt":"2024-01-01T00:00:00.000Z",)"
     R"("IsDeleted":false}],"NextBeforeId":7,"HasMore":true})"},
    {"a request for a voice room", &throughRecord<StreamModel>, R"({"roomId":8})"},
    {"a reply", &throughRecord<Response>, R"({"id":1403,"title":"t","description":"","help":"h"})"},
    {"rankings", &throughRecord<Leaderboard::LeaderboardBundle>,
     R"({"generatedAtUtc":"2024-05-06T07:08:09+00:00","season":{"id":1,"name":"n","startDate":"2024-05-01",)"
     R"("endDateExclusive":"2024-06-01","startsAtUtc":"2024-04-30T20:30:00+00:00",)"
     R"("endsAtUtc":"2024-05-31T20:30:00+00:00"},"global":{"displayOrder":0,"season":{"status":"ok",)"
     R"("participantCount":1,"callerPosition":1,"podium":[{"userId":5,"position":1,"cups":9,"placeChange":-2}],)"
     R"("nearby":[]}},"games":[],"users":[{"userId":5,"username":"u","name":"n","avatar":"a"}]})"},
    {"tickets of a lottery", &throughRecord<LotteryLeaderboardResponse>,
     R"({"lotteryId":1,"generatedAt":"2024-05-06T07:08:09Z","top":[{"rank":1,"ticketAmount":4,)"
     R"("user":{"id":5,"name":"n","username":"u","avatar":"a"}}],"me":{"ticketAmount":0}})"},
    {"an accepted friend", &throughRecord<Friend::SendFriendRequestResult>,
     R"({"autoAccepted":true,"friend":{"id":3,"user":{"userId":5,"username":"u"},"isFavorite":false,)"
     R"("isMuted":false,"friendsSince":"2024-05-06"}})"},
    {"found users", &throughRecord<Friend::UserSearchListPage>,
     R"({"items":[{"user":{"userId":5},"relationship":4}],"pageSize":30,"hasMore":false,"totalCount":1})"},
};

} // namespace

TEST(WireRecords, KeepWhatServersSend) {
    for (const Sample& sample : samples) {
        // Tells which sample failed, since all of them are compared in the same statement.
        SCOPED_TRACE(sample.name);
        // Compared as text and not as parsed JSON, so a changed order of keys or another spelling
        // of the same time counts as a difference. A mismatch lets the loop go on to the next
        // sample, while a JsonError thrown on reading ends the test.
        EXPECT_EQ(sample.through(sample.json).toStdString(), sample.json);
    }
}

// Shows which members have defaults that are sent and which start out as null and so stay out of
// the text. A new member with a default changes the expected text here, and with it what is sent
// for a record nobody has filled in.
TEST(WireRecords, NewOnesCarryTheirDefaultsOnly) {
    // A generic lambda, so it takes records of any type.
    const auto text = [](const auto& record) { return Serializer::Serialize(record).toStdString(); };
    Present present;
    present.Id = 1;
    present.RoomId = 2;
    present.UserId = 3;
    // Only the three assigned members appear, though the room sample shows that a Present can also
    // carry Score, IsReady and more.
    EXPECT_EQ(text(present), R"({"Id":1,"RoomId":2,"UserId":3})");
    // An untouched list that is written as [] is empty and not null. A null one would leave its
    // key out.
    EXPECT_EQ(text(Social::CreateConversationRequest()), R"({"typeId":1,"memberIds":[]})");
    EXPECT_EQ(text(Social::AddMemberRequest()), R"({"UserId":0,"Role":2})");
    // The default of gameId is -1, so an untouched record can be told from one with the id 0.
    EXPECT_EQ(text(LocalData::GameTutorial()), R"({"gameId":-1,"seenGameInfoPanelTutorial":false})");
    // These texts start as "" and not as null, so both keys are present from the beginning.
    EXPECT_EQ(text(LocalData::GoftinoData()), R"({"userId":"","chatId":""})");
    // An unset DateTime is written as the first moment of year 1 without a zone, and an unset
    // TimeSpan as 00:00:00. Neither counts as null, so both kinds of key appear.
    EXPECT_EQ(
        text(LocalData()),
        R"({"gameTutorial":[],"rateUs":false,"rateUsLaterCounter":0,"rateUsGamePlayedCounter":0,)"
        R"("lotteryPhonePromptDisplayCount":0,"lotteryPhonePromptResetLotteryId":-1,)"
        R"("serverUtcNow":"0001-01-01T00:00:00","clientUtcNow":"0001-01-01T00:00:00","timeSpan":"00:00:00"})");
    // Both lists and the plain numbers are written at once; members that are null at first don't
    // appear.
    EXPECT_EQ(
        text(LotteryModel()),
        R"({"id":0,"gameIds":[],"prizes":[],"ticketsTotal":0,"ticketsUser":0,"enableOnlineBtn":false})");
}

// The same value travels under two names, IdUser with UserId and IdMainUnit with MainUnitId. The
// balance sample shows both being written, and this test shows that either is enough for reading.
TEST(WireRecords, ABalanceReadsBothNamesOfOwnerAndUnit) {
    const auto balance = [](const char* json) { return Serializer::Deserialize<UserMainUnit>(json); };
    const UserMainUnit other = balance(R"({"userId":5,"mainUnitId":1,"Amount":100})");
    // The text has only the second names, so the value must have come through the alias.
    EXPECT_EQ(other.IdUser, 5);
    EXPECT_EQ(other.IdMainUnit, 1);
    // The null comes after the 5, where a later value for the same member would normally win.
    // SerializerTest has a null refused for a plain number under its own name, but under an alias
    // it is passed over.
    EXPECT_EQ(balance(R"({"IdUser":5,"UserId":null})").IdUser, 5) << "a null alias takes nothing away";
}
