#include "ScriptedPlayer.h"

#include "Games/Back_Gammon/Panels/backgamon_Reset.h"
#include "Games/Back_Gammon/Panels/backgamon_victory.h"
#include "Games/Back_Gammon/backgamon_network.h"
#include "Network/Socket/Observers/MessageIntake.h"
#include "platform/Tables/BackgammonReferee.h"

//! The table with a referee in place of the connection to the server.
class OnlineBackgammonTest : public BackgammonTest {
protected:
    ~OnlineBackgammonTest() override { GameNetwork::outlet = {}; }

    //! The user's chair; -1 watches. The other players are bots.
    void openOnline(int chair, int points) {
        const auto room = PracticeTable::makeRoom(points);
        room->GameMode = quint8(TypeRunGame::MultiplayerOnlineRealtime);
        room->StarterChairNum = 1;
        const auto own = room->Presents.takeFirst();
        room->Presents.removeLast();
        own->IsSeat = chair >= 0;
        own->ChairNumber = quint8(chair >= 0 ? chair : 255);
        int free = 0;
        for (const auto& bot : room->Presents) {
            bot->user->typeUser = TypeUser::Bot;
            if (free == chair) ++free;
            bot->ChairNumber = quint8(free++);
            bot->IsSeat = bot->ChairNumber < 2;
        }
        room->Presents.prepend(own);

        platform::Table place{.room = room};
        place.tellAll = [this](const ObjectForSend& message) { deliver(message); };
        place.tell = [this](int, const ObjectForSend& message) { deliver(message); };
        place.settle = [](const QList<GameResult::State>& states) {
            return QList<GameResult>{{.ChairNumber = 0, .GameState = states[0]},
                                     {.ChairNumber = 1, .GameState = states[1]}};
        };
        referee = std::make_unique<platform::BackgammonReferee>(place, random);
        GameNetwork::outlet = [this, chair](const ObjectForSend& message) {
            EXPECT_GE(chair, 0) << "who watches sends nothing";
            referee->take(chair, message);
        };
        enter(room);
    }
    void deliver(const ObjectForSend& message) {
        sinceMessage = 0;
        ++messages[message.todo];
        if (qEnvironmentVariableIsSet("TRACE")) qInfo("%.2f %d turn %d/%d %s", app.loop().clock().time(), message.todo, table().turn, referee->model().turn, qPrintable(message.objectData[0].left(260)));
        if (isConnected)
            table().network->object()->component<Network::MessageIntake>()->ReceiveMessage(message);
    }
    void step(double seconds) {
        app.loop().step(seconds);
        sinceMessage += seconds;
        referee->advance(Utility::GetUtcNow());
    }

    std::unique_ptr<platform::BackgammonReferee> referee;
    std::map<int, int> messages;
    double sinceMessage = 0;
    bool isConnected = true;
};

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
