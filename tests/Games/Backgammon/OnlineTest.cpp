#include "OnlineFixture.h"
#include "ScriptedPlayer.h"

#include "Games/Back_Gammon/Panels/backgamon_Reset.h"
#include "Games/Back_Gammon/Panels/backgamon_victory.h"

TEST_F(OnlineBackgammonTest, FromEitherSideAndFromTheMiddleTheTableFollowsTheReferee) {
    for (const int chair : {0, 1, -1}) {
        openOnline(chair, 5);
        app.window().hide();
        if (chair < 0) {
            // Comes in the middle of a game
            isConnected = false;
            for (int i = 0; i < 2000; ++i)
                step(0.05);
            isConnected = true;
            referee->welcome(1);
        }
        ScriptedPlayer player(chair + 5);
        int compared = 0;
        for (double time = 0; !table().panel_victory->object()->isActive(); time += 0.05) {
            ASSERT_LT(time, 20000) << "chair " << chair;
            step(0.05);
            if (sinceMessage > 0.9 && !referee->isOver() && !table().panel_reset->object()->isActive() &&
                table().Panel_game && !table().Nut_Movementing && !dice().isUndoing()) {
                ++compared;
                ASSERT_EQ(checkers(), referee->model().GetAllLinesData()) << "chair " << chair;
                // Who watches learns of a roll without a move only with the next turn
                ASSERT_TRUE(chair < 0 || table().turn == referee->model().turn);
            }
            if (chair >= 0) player.act(table());
            if (int(time / 0.05) == 1500) {
                app.window().show();
                user.wait(0.1);
                shoot(chair == 0 ? "online-0" : chair == 1 ? "online-1" : "watched");
                app.window().hide();
            }
        }
        EXPECT_GT(compared, 500);
        const auto& results = VelkManager::Instance()->userData->gameResult;
        ASSERT_EQ(results.size(), 2);
        const int winner = results[0].GameState == GameResult::State::Win ? 0 : 1;
        EXPECT_EQ(table().panel_victory->property("isLost").toBool(), chair >= 0 && winner != chair);
        table().panel_victory->Exit();
        user.wait(0.1);
    }
    using Todo = ObjectForSend::TodoEnum;
    for (const Todo code : {Todo::Backgammon_UndoConfirmFromServer, Todo::Backgammon_GetDouveRequest,
                            Todo::Backgammon_GetAcceptDouveRequest, Todo::Backgammon_ResetFromServer})
        EXPECT_GT(messages[int(code)], 0) << int(code);
}
