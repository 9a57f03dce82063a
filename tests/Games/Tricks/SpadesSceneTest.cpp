#include "Games/Spades/SpadesManager.h"
#include "Games/Spades/SpadesPlayers.h"
#include "Games/Spades/SpadesTable.h"
#include "Games/Tricks/TrickScene.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "UI/Theme/Theme.h"

#include <algorithm>

using Phase = gamelogic::SpadesLogic::Phase;

static SpadesManager& spades() { return *SpadesManager::_head; }

//! Bids and plays by taps.
static void tapAtSpades(InputDriver& user) {
    if (!user.click("bid3")) tapPlayable(user, spades().Player(0));
}

class SpadesGame : public LobbyTest {};

TEST_F(SpadesGame, FromTheMenuThroughAWholeGameAndBack) {
    ASSERT_NO_FATAL_FAILURE(playAgainstBots("game4"));
    ASSERT_TRUE(SpadesManager::_head);
    int rounds = 0, starter = -1;
    playFast(user(), [&] {
        const auto& server = spades().server;
        if (!server) return;
        if (std::exchange(starter, server->FirstPlayer) != server->FirstPlayer) ++rounds;
        tapAtSpades(user());
    });
    shot("spades-result");
    EXPECT_GE(rounds, 2);
    leaveTable();
}

class SpadesScene : public TrickScene<SpadesManager> {
protected:
    void open() { TrickScene::open("Spades"); }
    void tapWhatIsOffered() override { tapAtSpades(user); }
};

TEST_F(SpadesScene, AllBidOnceAndTheStarterLeads) {
    open();
    user.wait(3);
    shoot("spades-start");
    ASSERT_TRUE(stepUntil([&] { return user.find("bid4") != nullptr; }));
    user.wait(1);
    shoot("spades-bids");
    ASSERT_TRUE(user.click("bid4"));
    EXPECT_EQ(table().server->PlayerList[0].TargetDast, 4);
    ASSERT_TRUE(stepUntil([&] { return table().server->phase == Phase::Playing; }, 5));
    EXPECT_EQ(table().server->PlayerTurnIndex, table().server->FirstPlayer);
    EXPECT_FALSE(user.find("bid4"));
    for (const TrickSeat* seat : table().seats)
        EXPECT_EQ(seat->property("bid").toInt(), table().server->PlayerList[size_t(seat->index)].TargetDast);
}

TEST_F(SpadesScene, WhoDoesNothingHasACardPlayed) {
    open();
    ASSERT_TRUE(playUntil([] { return table().Player(0).turn() > 0; }));
    user.wait(0.5);
    shoot("spades-turn");
    const size_t held = table().Player(0).hand->cards().size();
    user.wait(5.5);
    EXPECT_EQ(table().Player(0).hand->cards().size(), held);
    user.wait(2);
    EXPECT_EQ(table().Player(0).hand->cards().size(), held - 1);
}

TEST_F(SpadesScene, TricksShowTheirWorthAndANewRoundFollows) {
    open();
    ASSERT_TRUE(
        playUntil([] { return table().server && table().server->win == 6 && table().Player(0).turn() > 0; }));
    shoot("spades-trick");
    for (const TrickSeat* seat : table().seats)
        EXPECT_EQ(seat->property("tricks").toInt(),
                  table().server->PlayerList[size_t(seat->index)].Dastvalue);
    const int first = table().server->FirstPlayer;
    ASSERT_TRUE(playUntil([&] { return table().server->FirstPlayer != first; }));
    EXPECT_EQ(table().server->FirstPlayer, (first + 1) % 4);
    EXPECT_EQ(table().Player(0).hand->cards().size(), 13u);
    EXPECT_EQ(table().Player(0).property("tricks").toInt(), 0);
    EXPECT_EQ(table().Player(0).property("bid").toInt(), -1);
}

TEST_F(SpadesScene, EveryScoreCanBeRead) {
    open();
    ASSERT_TRUE(playUntil([] { return table().server && table().server->win == 1; }));
    table().server->team_1_score = -120;
    table().server->team_2_score = 345;
    table().table->UpdateScore();
    user.wait(0.1);
    shoot("spades-scores");
    for (const int score : {-120, 345}) {
        const QQuickItem* text = user.findText(u'\u200E' + Theme::persianNumbers(score));
        ASSERT_TRUE(text) << score;
        EXPECT_FALSE(text->property("truncated").toBool()) << score;
    }
}

TEST_F(SpadesScene, NothingGoesOnBehindTheResult) {
    open();
    ASSERT_TRUE(playUntil([] { return table().server && table().server->win == 1; }));
    table().server->team_1_score = table().server->team_2_score = 500;
    ASSERT_TRUE(playUntil([&] { return user.find("leaveButton") != nullptr; }));
    user.wait(10);
    shootOnPhones("spades-result");
    EXPECT_EQ(table().server->phase, Phase::GameOver);
    EXPECT_TRUE(table().Player(0).hand->cards().empty()) << "no new deal";
    user.click("leaveButton");
    user.wait(0.1);
    EXPECT_EQ(app.scenes().count(), 1);
}

TEST_F(SpadesScene, CardsAreDraggedOntoTheTableOrBack) {
    open();
    expectCardsAreDraggedOntoTheTableOrBack();
}

TEST_F(SpadesScene, OnlyCardsThatWereAimedAtArePlayed) {
    open();
    expectOnlyCardsThatWereAimedAtArePlayed();
}
