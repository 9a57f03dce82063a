#include "Host/Tasks/Detach.h"
#include "Lobby/Rooms/Configuration/OfflineSeats.h"
#include "Lobby/Rooms/Configuration/RoomConfigPanel.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "Storage/GamesManager.h"

namespace {

class RoomConfigTest : public LobbyTest {
protected:
    void SetUp() override {
        start();
        ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
        config = panel<RoomConfigPanel>(PanelType::PanelRoomConfig102);
    }
    std::shared_ptr<Game> game(int id) {
        for (const auto& game : root().userData->ServerGames)
            if (game->Id == id) return game;
        return nullptr;
    }
    void open(int gameId) {
        root().gamesManager->ActiveGame = game(gameId);
        UiManager::Instance()->ShowPanel(PanelType::PanelRoomConfig102);
        user().wait(0.5);
    }
    static QList<int> optionsOf(const QVariantMap& choice) { return choice["options"].value<QList<int>>(); }

    RoomConfigPanel* config = nullptr;
};

TEST_F(RoomConfigTest, EachGameHasItsOwnSettings) {
    struct Case {
        int game;
        bool hasChest, hasPlayers, hasTurnTime, hasRounds, hasSwitches;
    };
    for (const Case& c : {Case{7, true, false, true, true, true},
                          {9, true, false, true, true, true},
                          {5, true, true, true, false, true},
                          {25, true, true, true, false, true},
                          {33, false, false, false, false, false},
                          {8, false, false, false, true, false},
                          {6, false, true, false, false, false},
                          {12, false, false, false, false, false},
                          {14, false, false, false, false, false}}) {
        open(c.game);
        SCOPED_TRACE(c.game);
        EXPECT_EQ(!config->chest().isEmpty(), c.hasChest);
        EXPECT_EQ(!config->players().isEmpty(), c.hasPlayers);
        EXPECT_EQ(!config->turnTime().isEmpty(), c.hasTurnTime);
        EXPECT_EQ(!config->rounds().isEmpty(), c.hasRounds);
        EXPECT_EQ(!config->switches().isEmpty(), c.hasSwitches);
        shot(QString("room-config-%1").arg(c.game));
    }
}

TEST_F(RoomConfigTest, ChoicesBecomeTheRoomsSettings) {
    for (RoomConfigDefault& defaults : root().userData->roomConfigDefault)
        if (defaults.GameId == 5) defaults.MaxPlayerNumber = 1 << 2 | 1 << 4;
    open(5);
    EXPECT_EQ(optionsOf(config->players()), QList<int>({2, 3, 4}));
    EXPECT_EQ(config->players()["index"], 0) << "the least of several";
    config->MaxPlayerNumberItemChange(1);
    config->TimeItemChange(3);
    config->ChatItemChange(false);
    const Room& room = *game(5)->room;
    EXPECT_EQ(room.MaxPlayerNumber, 8);
    EXPECT_EQ(room.GameLengthId, game(5)->gameLengths[3].Id);
    EXPECT_EQ(room.IsChat, false);
    EXPECT_EQ(room.IsPrivate, false);
    EXPECT_EQ(room.IsBot, false) << "as its untouched switch shows";

    open(7);
    EXPECT_EQ(config->rounds()["index"], 1);
    config->RoundNumberItemChange(2);
    EXPECT_EQ(game(7)->room->GameRound, 5) << "the number itself";
    open(7);
    EXPECT_EQ(game(7)->room->GameRound, 3) << "begins anew each time";
}

TEST_F(RoomConfigTest, TooHighAStakeIsTold) {
    open(7);
    config->EnterChestItemChange(4);
    config->ConfirmButtonClick();
    EXPECT_TRUE(sees("سکه‌ی کافی برای این اتاق نداری"));
    EXPECT_TRUE(isShown(PanelType::PanelRoom100));
}

TEST_F(RoomConfigTest, OfflineGameTwiceInARowWithTheRightSeats) {
    root().BotList.resize(1); // too short: the same bot sits again
    for (int match = 1; match <= 2; ++match) {
        open(8);
        ASSERT_TRUE(user().click("confirm"));
        user().click("confirm");
        ASSERT_TRUE(user().waitFor([] { return host::Scenes::instance()->count() == 2; }));
        ASSERT_TRUE(user().waitFor([&] { return !isShown(PanelType::PanelRoomConfig102); }));
        EXPECT_EQ(root().userData->localData.rateUsGamePlayedCounter, match);
        const Room& room = *root().gamesManager->ActiveRoom;
        ASSERT_EQ(room.Presents.size(), 2);
        EXPECT_EQ(game(8)->players.size(), 2);
        EXPECT_EQ(room.Presents[0]->UserId, root().userData->user->Id);
        EXPECT_EQ(room.Presents[1]->UserId, root().BotList[0].user->Id);
        for (int chair = 0; chair < 2; ++chair) {
            EXPECT_EQ(room.Presents[chair]->ChairNumber, chair);
            EXPECT_EQ(room.Presents[chair]->IsSeat, true);
            EXPECT_EQ(room.Presents[chair]->IsReady, true);
        }
        root().SceneManage->UnloadLastScene();
        ASSERT_TRUE(isShown(PanelType::PanelMainMenu20));
    }
}

TEST_F(RoomConfigTest, BotsSitInTheListsOrderUnlessTheyLookAlike) {
    open(6); // four players
    const List<Bot> bots = root().BotList;
    ASSERT_GE(bots.size(), 4);
    for (int i = 0; i < bots.size(); ++i) // the second has the first one's face
        bots[i].user->Avatar = QStringLiteral("face%1").arg(i == 1 ? 0 : i);
    const auto seat = [&] {
        const auto done = host::share(lobby::seatOfflinePlayers(game(6)));
        EXPECT_TRUE(user().waitFor([&] { return done.isDone(); }));
        return game(6)->room->Presents;
    };
    auto presents = seat();
    ASSERT_EQ(presents.size(), 4);
    std::set<qint64> ids;
    for (int chair = 0; chair < 4; ++chair) {
        EXPECT_EQ(presents[chair]->ChairNumber, chair);
        if (chair > 0) {
            EXPECT_EQ(presents[chair]->UserId, bots[chair == 1 ? 0 : chair].user->Id);
        }
        ids.insert(presents[chair]->Id);
    }
    EXPECT_EQ(ids.size(), 4u);

    // Without the server's bots people can still play
    stopPlatform();
    root().BotList = {};
    presents = seat();
    ASSERT_EQ(presents.size(), 4);
    EXPECT_TRUE(presents[1]->user->Name.startsWith("Bot"));
}

TEST_F(RoomConfigTest, GameWithoutATableLeavesTheLobbyUsable) {
    takeTableAway(8);
    open(8);
    user().click("confirm");
    EXPECT_TRUE(sees("این بخش در این نسخه نیست. برنامه را به‌روز کن"));
    EXPECT_TRUE(isShown(PanelType::PanelRoomConfig102));
    user().key(Qt::Key_Escape);
    EXPECT_TRUE(waitFor(PanelType::PanelMainMenu20));
}

} // namespace
