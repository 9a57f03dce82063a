/*
 * Checks the rules that data records carry themselves, such as room defaults, levels, prices, sort
 * orders and rankings. Many records are read from short JSON texts, so the field names and the
 * treatment of absent fields are tested along with the rule. Sort results are reduced to their
 * IDs, which makes the expected order easy to read.
 */
#include "Core/Records/Model/CoinMining.h"
#include "Core/Records/Model/DailyCalendar.h"
#include "Core/Records/Model/Leaderboard.h"
#include "Core/Records/Model/Profile.h"
#include "Core/Records/Model/Referral.h"
#include "Core/Records/Model/SocialMediaReward.h"
#include "Core/Records/Model/Sticker.h"
#include "Core/Records/Serializer.h"
#include "Core/Records/UserData.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace Velk::Model;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

template <class R>
R record(const char* json) {
    // Fields left out of the text keep their defaults, so a test names only those its rule depends
    // on.
    return Serializer::Deserialize<R>(json);
}

template <class R>
QList<int> idsOf(const QList<R>& items) {
    QList<int> ids;
    for (const R& item : items)
        ids.append(item.id);
    return ids;
}

} // namespace

TEST(Rooms, StartWithTheDefaultsOfTheirGame) {
    // Game 9 has two entries, and the room must be built from the first. IsBot, IsQuickMatch and
    // StarterChairNum are given but do not appear in the room's text.
    const auto data = record<UserData>(R"({"user":{"Id":17},"roomConfigDefault":[
        {"GameId":7,"RoomLevel":1},
        {"GameId":9,"IsChat":true,"MinPlayerNumber":16,"MaxPlayerNumber":16,"GameMode":32,"DifficultyGrade":2,
         "GameType":1,"GameRound":7,"ChestId":4,"GameLengthId":5,"IsBot":true,"IsQuickMatch":true,
         "StarterChairNum":1,"IsPrivate":false,"IsVoice":true,"IsShow":true},
        {"GameId":9,"RoomLevel":8}]})");
    Game game;
    game.Id = 9;
    // The creator is the user of the data bag, 17, not something found in the defaults.
    EXPECT_EQ(Serializer::Serialize(*Room::CreateRoom(game, data)).toStdString(),
              R"({"Id":0,"GameId":9,"CreatorUserId":17,"IsPrivate":false,"IsChat":true,"IsVoice":true,)"
              R"("IsShow":true,"MinPlayerNumber":16,"MaxPlayerNumber":16,"GameMode":32,"DifficultyGrade":2,)"
              R"("GameType":1,"GameRound":7,"ChestId":4,"GameLengthId":5})");
    game.Id = 10;
    EXPECT_FALSE(data.RoomDefaultsOf(10));
    // Without defaults for the game no room is made up; the lookup comes back empty and the
    // creation throws.
    EXPECT_THROW(Room::CreateRoom(game, data), std::out_of_range);
}

TEST(DataBag, KeepsResultsEvenWhenGivenItsOwnList) {
    UserData data;
    data.SetGameResult({GameResult(), GameResult()});
    // The argument may be the very list being replaced. A setter that emptied its list before
    // copying would end up with no results.
    data.SetGameResult(data.gameResult);
    EXPECT_EQ(data.gameResult.size(), 2);
}

TEST(DataBag, ItsCatalogueCopyHasNoTokenAndSharesTheUser) {
    UserData data;
    data.user = std::make_shared<User>();
    data.token.emplace().AccessToken = "secret";
    const UserData copy = data.CloneForCatalogSave();
    // The token must not end up in what is saved for the catalogue, while the original keeps it.
    EXPECT_FALSE(copy.token);
    // Both hold the same user object, so a change made through one is seen through the other.
    EXPECT_EQ(copy.user, data.user);
    EXPECT_TRUE(data.token);
}

TEST(GameLevels, ComeFromExperience) {
    const auto score = [](std::optional<qint64> experience) {
        UserGameLevel level;
        level.GameLevel = experience;
        return UserGameLevel::GetScore(level);
    };
    // The level is the cube root of the experience: 8 gives 2 and 9 gives about 2.0801. A root
    // that came out slightly below 2 would show level 1 with a nearly full bar.
    EXPECT_GE(score(8), 2) << "8 points are level 2 in full";
    EXPECT_NEAR(UserGameLevel::GetProgressValue(score(8)), 0, 1e-6);
    EXPECT_NEAR(score(9), 2.0801, 1e-4);
    EXPECT_EQ(score({}), 0);
    // Negative experience counts as none; a plain cube root would give -2.
    EXPECT_EQ(score(-8), 0);
    EXPECT_FLOAT_EQ(UserGameLevel::GetProgressValue(2.75), 0.75F);
    // The whole part is cut off toward zero, so the sign stays; rounding down would give 0.75.
    EXPECT_FLOAT_EQ(UserGameLevel::GetProgressValue(-1.25), -0.25F);

    UserGameLevel level;
    level.AddPlayerdGame();
    // An unknown count stays unknown instead of starting at 1.
    EXPECT_FALSE(level.Played);
    level.Played = 4;
    level.AddPlayerdGame();
    EXPECT_EQ(level.Played, 5);
}

TEST(Tokens, NeedMoreThanADay) {
    const DateTime now(2024, 5, 6);
    // Exactly 24 hours is not enough; a single tick more is.
    EXPECT_FALSE(Token::HasOverADayLeft(now.addSeconds(86400), now));
    EXPECT_TRUE(Token::HasOverADayLeft(now.addSeconds(86400) + TimeSpan(1), now));
}

TEST(Lotteries, NameTheirGamesInTwoWays) {
    using namespace LotteryGameIds;
    // Entries are trimmed, those that are no number are dropped and repeats are kept once. The
    // fallback 7 counts only when the list yields nothing.
    EXPECT_THAT(Resolve({"3", "x", "3", " 5 ", ""}, 7), ElementsAre(3, 5));
    EXPECT_THAT(Resolve({}, 7), ElementsAre(7));
    EXPECT_THAT(Resolve({}), IsEmpty());
    EXPECT_EQ(SingleOrNull({4}), 4);
    EXPECT_EQ(SingleOrNull({4, 5}), std::nullopt);
    EXPECT_TRUE(IsMulti({4, 5}));

    LotteryHistoryDto history;
    EXPECT_THAT(history.GetResolvedGameIds(), IsEmpty());
    history.gameId = 12;
    // The single gameId is used when the history has no list of games.
    EXPECT_EQ(history.GetSingleGameId(), 12);
}

TEST(Prices, TellWhatCanBeBought) {
    const auto pack = [](const char* json) { return record<Sticker::StickerPackSummary>(json); };
    // A price of 0 and a missing price differ: the first can be purchased and is not free, the
    // second is free and cannot be purchased.
    EXPECT_TRUE(pack(R"({"price":0,"mainUnitId":1})").CanPurchase());
    EXPECT_FALSE(pack(R"({"price":0,"mainUnitId":1})").IsFree());
    EXPECT_FALSE(pack(R"({"price":5,"mainUnitId":1,"owned":true})").CanPurchase());
    // Unit 3 is refused here, while packs in units 1 and 2 are accepted.
    EXPECT_FALSE(pack(R"({"price":5,"mainUnitId":3})").CanPurchase());
    EXPECT_TRUE(pack(R"({"mainUnitId":1})").IsFree());
    EXPECT_FALSE(pack(R"({"mainUnitId":1})").CanPurchase());

    const auto detail = [](const char* json) { return record<Sticker::StickerPackDetail>(json); };
    EXPECT_TRUE(detail(R"({"active":true,"price":5,"mainUnitId":2})").CanPurchase());
    // The detail record also has to be active.
    EXPECT_FALSE(detail(R"({"active":false,"price":5,"mainUnitId":2})").CanPurchase());

    const auto picture = [](const char* json) { return record<Profile::ProfilePictureItem>(json); };
    EXPECT_TRUE(
        picture(R"({"inMarket":true,"contentShopItemId":1,"mainUnitId":1,"basePrice":0})").CanPurchase());
    // A market picture also needs a unit and a shop item; either one being 0 rules out a purchase.
    EXPECT_FALSE(
        picture(R"({"inMarket":true,"contentShopItemId":1,"mainUnitId":0,"basePrice":0})").CanPurchase());
    EXPECT_FALSE(
        picture(R"({"inMarket":true,"contentShopItemId":0,"mainUnitId":1,"basePrice":0})").CanPurchase());
}

TEST(Addresses, AreToldFromBuiltInNames) {
    EXPECT_TRUE(IsHttpUrl("HTTPS://a/b.png"));
    // The scheme counts only at the start of the text, though in upper or lower case.
    EXPECT_FALSE(IsHttpUrl("images/http://a"));
    EXPECT_FALSE(IsHttpUrl(QString()));
    EXPECT_TRUE(Sticker::StickerCategoryIcons::IsImageIcon("StaticImage/a.png"));
    EXPECT_FALSE(Sticker::StickerCategoryIcons::IsImageIcon("smile"));

    Profile::ProfilePictureItem picture;
    EXPECT_FALSE(picture.IsEquipped(QString())) << "no picture is not the picture of a user without one";
    picture.imageUrl = "A/b.PNG";
    // Addresses are compared without regard to case.
    EXPECT_TRUE(picture.IsEquipped("a/B.png"));
}

TEST(SortOrders, OfPicturesAndRewards) {
    auto pictures = record<QList<Profile::ProfilePictureItem>>(R"([{"id":5,"basePrice":10,"displayOrder":1},
        {"id":4,"basePrice":10},{"id":3,"basePrice":0},{"id":2}])");
    Profile::ProfilePictureSort::Apply(pictures);
    // The two pictures without a price or with price 0 come before those costing 10. Of these, 4
    // has no display order and precedes 5, which has 1.
    EXPECT_THAT(idsOf(pictures), ElementsAre(2, 3, 4, 5));

    auto rewards = record<QList<SocialMediaReward::SocialMediaRewardItem>>(
        R"([{"id":1,"order":1,"claimed":true},{"id":4,"order":5},{"id":3,"order":5},{"id":2,"order":9}])");
    SocialMediaReward::SocialMediaRewardSort::Apply(rewards);
    // Claimed rewards go last, so 1 ends up behind the others despite its low order. The rest
    // follow their order, and equal orders follow the ID, which puts 3 before 4.
    EXPECT_THAT(idsOf(rewards), ElementsAre(3, 4, 2, 1));
}

TEST(Invites, CodesAndShares) {
    using namespace Referral;
    // Spaces are removed everywhere and letters become capitals, but a tab inside the code stays.
    EXPECT_EQ(InviteCode::Normalize("  ab c\td "), "ABC\tD");
    EXPECT_TRUE(InviteCode::Normalize(" \t ").isNull());
    const QString tooLong(40, 'a');
    EXPECT_TRUE(InviteCode::Normalize(tooLong).isNull());
    EXPECT_EQ(ReferralShareCopy::FormatMessage("ab 1"),
              "کد معرف من در بازی: AB1\nهمین حالا وارد شو و جایزه بگیر!");
    // A code too long to normalise is still shown, trimmed but otherwise as given.
    EXPECT_TRUE(ReferralShareCopy::FormatMessage(" " + tooLong + " ").contains(": " + tooLong + "\n"));

    const auto me = record<InviteMeDto>(
        R"({"levels":[{"level":1,"amount":100},{"level":3,"amount":50},{"level":3,"amount":70}]})");
    // Level 3 is listed twice and the first amount counts; a level that is not listed gives 0.
    EXPECT_EQ(me.GetAmountForLevel(3), 50);
    EXPECT_EQ(me.GetAmountForLevel(2), 0);

    // An empty name falls back to the user name, and a payout without a user gives an empty text.
    EXPECT_EQ(record<InvitePayoutItemDto>(R"({"user":{"name":"","username":"u"}})").DisplayName(), "u");
    EXPECT_EQ(InvitePayoutItemDto().DisplayName(), "");
}

TEST(Rankings, AreChosenByGame) {
    using namespace Leaderboard;
    // The null entries and the repeated user are deliberate: selection and indexing have to cope
    // with both.
    const auto bundle =
        record<LeaderboardBundle>(R"({"global":{"name":"all","season":{},"level":{"status":"ok"}},
        "games":[{"gameId":1,"displayOrder":2},null,{"gameId":2,"displayOrder":1},{"gameId":3,"displayOrder":2}],
        "users":[{"userId":5,"name":"old"},{"userId":5,"name":" ","username":"new"},null]})");
    QList<int> order;
    for (const LeaderboardScope* scope : LeaderboardSelection::OrderedScopes(&bundle))
        order.append(scope->GameId.value_or(0));
    // The global scope has no game ID and shows up as 0 at the front. Games follow by display
    // order, so 2 comes first, then 1 and 3, which share an order.
    EXPECT_THAT(order, ElementsAre(0, 2, 1, 3));

    EXPECT_EQ(LeaderboardSelection::SelectScope(&bundle, 3)->GameId, 3);
    // Game 99 is not listed, so the global board is used. The comparison is by address: the result
    // points into the bundle and is valid only as long as the bundle is.
    EXPECT_EQ(LeaderboardSelection::SelectBoard(&bundle, 99, true), &*bundle.Global->Level);
    // Game 1 is listed but has no level board, which gives null and no fallback to the global one.
    EXPECT_EQ(LeaderboardSelection::SelectBoard(&bundle, 1, true), nullptr);
    EXPECT_TRUE(LeaderboardSelection::IsUsable(&bundle));
    EXPECT_FALSE(LeaderboardSelection::IsUsable(nullptr));

    EXPECT_EQ(LeaderboardProfiles::Index(&bundle).size(), 1);
    const auto user = LeaderboardProfiles::Index(&bundle).value(5);
    // The later entry for user 5 has won, and its blank name gives way to the user name.
    EXPECT_EQ(LeaderboardProfiles::DisplayName(&user), "new");
    EXPECT_TRUE(LeaderboardProfiles::DisplayName(nullptr).isNull());

    // An unknown change is hidden, which differs from a known change of 0.
    EXPECT_EQ(LeaderboardPlaceChange::Movement({}), LeaderboardMovement::Hidden);
    EXPECT_EQ(LeaderboardPlaceChange::Movement(0), LeaderboardMovement::Neutral);
    EXPECT_EQ(LeaderboardPlaceChange::Movement(7), LeaderboardMovement::Up);
    EXPECT_EQ(LeaderboardPlaceChange::Movement(-3), LeaderboardMovement::Down);
}

TEST(Rewards, StatesOfMineAndCalendar) {
    const auto fill = [](int cap, qint64 coins) {
        CoinMining::CoinMiningState state;
        state.cap = cap;
        state.currentCoins = coins;
        return state.FillRatio();
    };
    // The ratio stops at 1 even with 150 of 100 coins, and a cap of 0 gives 0 instead of a
    // division by zero.
    EXPECT_EQ(fill(100, 150), 1);
    EXPECT_EQ(fill(100, 25), 0.25F);
    EXPECT_EQ(fill(0, 5), 0);

    using namespace DailyCalendar::DailyCalendarErrorCodes;
    for (int id : {1602, 1603, 1604, 2102, 2103, 2104})
        EXPECT_TRUE(IsFeatureUnavailable(id)) << id;
    for (int id : {1601, 2101})
        EXPECT_TRUE(IsAlreadyClaimedToday(id) && !IsFeatureUnavailable(id)) << id;
    // These codes lie just past the two groups above, so a range reaching one too far is noticed.
    EXPECT_FALSE(IsFeatureUnavailable(1605) || IsFeatureUnavailable(2105));
}
