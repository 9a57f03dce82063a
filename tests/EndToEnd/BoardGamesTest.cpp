#include "Core/Records/GameIds.h"
#include "GameLogic/Mensch/MenschAction.h"
#include "GameLogic/SnakesAndLadders/SnakeAndLaddersAction.h"
#include "GameLogic/TicTacToe/TicTacToeAction.h"
#include "Games/BoardGames/Taps.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "Platform/Rooms/Player.h"

namespace {

//! Plays from somewhere else, without any rules: asks for everything until the server lets something pass.
class Rival {
public:
    Rival(platform::World& world, int game) : player(world, "rival") { player.game = game; }

    void act() {
        player.acknowledge();
        const auto room = player.room();
        if (!room || !platform::seats::isPlaying(*room)) return;
        if (!std::exchange(m_isReady, true)) {
            const TodoEnum ready = player.game == GameIds::TicTacToe ? TodoEnum::TicTacToe_ReadyFromClient
                                   : player.game == GameIds::Mensch
                                       ? TodoEnum::Mencsh_ReadyFromClient
                                       : TodoEnum::SnakesAndLadders_ReadyFromClient;
            return player.send(ready, ::Room{.Id = room->Id}, User{.Id = player.id});
        }
        const quint8 chair = *player.present()->ChairNumber;
        if (player.game == GameIds::SnakesAndLadders)
            isDone(TodoEnum::SnakesAndLadders_ActionTakeDiceFromClient,
                   gamelogic::SnakeAndLaddersAction{.RoomId = room->Id, .ChairNumber = chair, .Turn = chair});
        if (player.game == GameIds::TicTacToe)
            for (int cell = 0; cell < 9; ++cell)
                if (isDone(TodoEnum::TicTacToe_ActionFromClient,
                           gamelogic::TicTacToeAction{
                               .RoomId = room->Id, .ChairNumber = chair, .CellIndex = quint8(cell * 4 % 9)}))
                    return;
        if (player.game == GameIds::Mensch) {
            gamelogic::MenschAction action{.RoomId = room->Id, .ChairNumber = chair};
            if (isDone(TodoEnum::Mencsh_ActionTakeDiceFromClient, action)) return;
            for (int nut = 0; nut < 4; ++nut) {
                action.NutIndex = 4 * chair + nut;
                if (isDone(TodoEnum::Mencsh_ActionFromClient, action)) return;
            }
        }
    }

    Player player;

private:
    template <class Action>
    bool isDone(TodoEnum code, const Action& action) {
        player.send(code, action);
        return !player.received.empty();
    }

    bool m_isReady = false;
};

struct BoardGame {
    const char* name;
    int id;
    const char* tile; //!< in the menu
    TodoEnum move, end;
};

const BoardGame TicTacToe{"tictactoe", GameIds::TicTacToe, "game7",
                          TodoEnum::TicTacToe_ActionConfirmFromServer, TodoEnum::TicTacToe_EndGameFromServer};
const BoardGame Mensch{"mensch", GameIds::Mensch, "game8", TodoEnum::Mencsh_ActionTakeDiceConfirmFromServer,
                       TodoEnum::Mencsh_EndGameFromServer};
const BoardGame Snakes{"snakes", GameIds::SnakesAndLadders, "game9",
                       TodoEnum::SnakesAndLadders_ActionTakeDiceConfirmFromServer,
                       TodoEnum::SnakesAndLadders_EndGameFromServer};

} // namespace

class BoardGamesTest : public LobbyTest, public testing::WithParamInterface<BoardGame> {
protected:
    void openGame() {
        start();
        ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
        user().wait(1);
        user().drag({270, 700}, {270, 250}); // they are further down
        user().wait(1);
        shot("e2e-menu-games");
        ASSERT_TRUE(user().click(GetParam().tile));
        ASSERT_TRUE(user().waitFor("offline"));
        user().wait(0.5);
    }
    void speedUp(double factor) { host::FrameLoop::instance()->clock().setTimeScale(factor); }
    void speakByTaps() {
        const QString words = QStringLiteral("موفق باشی");
        ASSERT_TRUE(user().click("chatButton"));
        user().wait(0.4);
        ASSERT_TRUE(user().click("chatField"));
        user().type(words);
        ASSERT_TRUE(user().click("sendButton"));
        EXPECT_TRUE(sees(words)) << "it comes back";
        user().key(Qt::Key_Escape);
        user().wait(0.4);
    }
    void leaveByTap() {
        speedUp(1);
        user().wait(1);
        leaveTable();
    }
};

TEST_P(BoardGamesTest, FromTheMenuThroughAWholeGameAndBack) {
    openGame();
    ASSERT_NO_FATAL_FAILURE(playAgainstBots());
    root().userData->user->SoundEffect = false;
    speedUp(30);
    for (int i = 0; !user().find("leaveButton"); ++i) {
        ASSERT_LT(i, 20000);
        user().wait(0.015);
        tapOnBoard(user());
    }
    leaveByTap();
}

TEST_P(BoardGamesTest, OnlineWithARivalBotsAndAWatcher) {
    openGame();
    std::unique_ptr<Rival> rival;
    std::unique_ptr<Player> watcher;
    server().run([&](platform::World& world) {
        rival = std::make_unique<Rival>(world, GetParam().id);
        watcher = std::make_unique<Player>(world, "watcher");
        watcher->game = GetParam().id;
        rival->player.quickMatch();
    });
    ASSERT_TRUE(user().click("online"));
    ASSERT_TRUE(waitFor(PanelType::PanelQuickMatch130));
    const int own = root().userData->user->Id;
    bool isWatched = false, hasShot = false, hasTalked = false;
    std::map<TodoEnum, int> seen;
    for (int i = 0; !user().find("leaveButton"); ++i) {
        ASSERT_LT(i, 20000);
        const bool isAtTable = host::Scenes::instance()->count() == 2;
        if (isAtTable) {
            root().userData->user->SoundEffect = false;
            if (seen[GetParam().move] > 2 && !std::exchange(hasTalked, true)) {
                speedUp(1);
                speakByTaps();
            }
            speedUp(20);
            tapOnBoard(user());
        }
        user().wait(0.015);
        server().run([&](platform::World& world) {
            world.server.clock.advance(TimeSpan::fromSeconds(isAtTable ? 0.3 : 0.05));
            world.hall.advance();
            if (i % 5 == 0) rival->act();
            if (isAtTable && !std::exchange(isWatched, true)) {
                watcher->send(TodoEnum::EnterViewerPresent, ::Present{.RoomId = rival->player.roomId()});
                EXPECT_EQ(watcher->reply(TodoEnum::EnterViewerPresent), "200");
            }
            watcher->acknowledge();
            for (const ObjectForSend& message : std::exchange(watcher->received, {}))
                ++seen[message.code()];
        });
        if (seen[GetParam().move] > 12 && !std::exchange(hasShot, true))
            shot(QStringLiteral("e2e-") + GetParam().name);
    }
    EXPECT_GT(seen[GetParam().move], 5);
    EXPECT_EQ(seen[GetParam().end], 1);
    const auto& results = root().userData->gameResult;
    EXPECT_TRUE(std::ranges::any_of(results, [own](const auto& result) { return result.UserId == own; }));
    EXPECT_EQ(std::ranges::count(results, GameResult::State::Win, &GameResult::GameState), 1);
    shot(QStringLiteral("e2e-%1-result").arg(QLatin1String(GetParam().name)));
    leaveByTap();
    server().run([&](platform::World&) {
        rival.reset();
        watcher.reset();
    });
}

INSTANTIATE_TEST_SUITE_P(, BoardGamesTest, testing::Values(TicTacToe, Mensch, Snakes),
                         [](const auto& info) { return std::string(info.param.name); });
