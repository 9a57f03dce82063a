#include "BoardFixture.h"

#include "Core/Records/GameIds.h"
#include "Games/Kit/Ranking.h"
#include "Games/Kit/RollingDie.h"
#include "Games/SnakesAndLadders/SnakeAndLaddersManager.h"
#include "Games/SnakesAndLadders/SnakeAndLaddersPlayer.h"
#include "Referees/SnakesAndLaddersReferee.h"

#include <gmock/gmock.h>

#include <cmath>

using gamelogic::SnakeAndLaddersLogic;
using Todo = ObjectForSend::TodoEnum;

class SnakesTest : public BoardTest {
protected:
    SnakeAndLaddersManager& manager() { return *SnakeAndLaddersManager::Head; }

    void open(int seats) {
        enter("SnakesAndLadders", PracticeTable::makeRoom(0, seats));
        manager().random.source = &random;
    }
    void openOnline(int seats, int chair, int starter = 1) {
        messages.clear();
        enterOnline(GameIds::SnakesAndLadders, "SnakesAndLadders",
                    {.seats = seats, .chair = chair, .starter = starter});
        referee = dynamic_cast<referees::SnakesAndLaddersReferee*>(server.get());
    }
    QList<int> cells() {
        QList<int> all;
        for (const SnakeAndLaddersPlayer* piece : manager().players)
            all.append(piece->Position);
        return all;
    }
    QList<int> cellsOfServer() {
        QList<int> all(int(referee->model().players.size()));
        for (const auto* player : referee->model().players)
            all[player->index] = player->cellIndex();
        return all;
    }
    bool isFinished() { return manager().Victory_panel->object()->isActive(); }
    //! Everything that the server has told is on the table.
    bool isSettled() { return sinceMessage > 4 || (!manager().isMoving() && sinceMessage > 3.6); }

    referees::SnakesAndLaddersReferee* referee = nullptr;
};

TEST_F(SnakesTest, AGameAgainstBotsByTaps) {
    open(4);
    ASSERT_TRUE(user.waitFor([&] { return user.find("StartPanel"); }));
    user.wait(2.6);
    shoot("snakes-start");
    bool hasShot = false;
    int rolls = 0;
    for (int i = 0; !user.find("leaveButton"); ++i) {
        ASSERT_LT(i, 20000);
        user.wait(0.1);
        if (!manager().canRoll()) continue;
        const auto& model = *manager().server;
        for (const auto* player : model.players)
            ASSERT_EQ(manager().players[size_t(player->index)]->Position, player->cellIndex());
        if (rolls == 0) shoot("snakes-beginning");
        if (++rolls == 12 && !std::exchange(hasShot, true)) shoot("snakes-table");
        // The words that ask for the tap take it, too
        if (rolls % 2)
            ASSERT_TRUE(user.click("die"));
        else
            user.click(user.findText(QStringLiteral("تاس بریز")));
        ASSERT_FALSE(manager().canRoll());
        if (rolls == 13) {
            user.wait(1);
            shoot("snakes-walking");
        }
    }
    user.click("leaveButton");
    user.wait(0.5);
    EXPECT_EQ(app.scenes().count(), 2) << "the tap was still meant for the die";
    shootOnPhones("snakes-result");
    EXPECT_EQ(manager().Victory_panel->seats.first(), manager().server->players.front()->index);
    ASSERT_TRUE(user.click("leaveButton"));
    user.wait(0.2);
    EXPECT_EQ(app.scenes().count(), 1);
}

TEST_F(SnakesTest, EveryJumpIsWalkedToAndThenTaken) {
    open(2);
    ASSERT_TRUE(user.waitFor([&] { return manager().canRoll() || manager().Turn == 1; }, 20));
    app.window().hide();
    SnakeAndLaddersPlayer& piece = *manager().players[0];
    for (const auto& [from, to] : SnakeAndLaddersLogic::Jumps) {
        const int start = from - 3;
        manager().PlacePieces({start, -1});
        QList<int> seen;
        const auto watch = QObject::connect(&piece, &SnakeAndLaddersPlayer::changed, [&] {
            if (seen.isEmpty() || seen.last() != piece.Position) seen.append(piece.Position);
        });
        const auto run = manager().startRoutine(manager().ShowMove(0, 3, from));
        ASSERT_TRUE(stepUntil([&] { return !run.isRunning(); }, 10, 0.02));
        QObject::disconnect(watch);
        if (seen.first() == start) seen.removeFirst();
        EXPECT_EQ(seen, QList<int>({start + 1, start + 2, from, to}));
    }
}

TEST_F(SnakesTest, FromEverySeatAndFromTheMiddleTheTableFollowsTheReferee) {
    struct Case {
        int seats, chair;
    };
    for (const auto& [seats, chair] : {Case{2, 1}, Case{6, 3}, Case{4, -1}}) {
        openOnline(seats, chair);
        app.window().hide();
        if (chair < 0) {
            isConnected = false;
            ASSERT_TRUE(stepUntil(
                [&] { return messages[int(Todo::SnakesAndLadders_ActionTakeDiceConfirmFromServer)] > 20; },
                2000));
            held.clear();
            isConnected = true;
            referee->welcome(1);
            stepUntil([&] { return cells() == cellsOfServer(); }, 1);
            EXPECT_EQ(cells(), cellsOfServer());
        }
        int compared = 0, rolls = 0;
        ASSERT_TRUE(stepUntil(
            [&] {
                if (isFinished() || HasFailure()) return true;
                if (isSettled() && !referee->isOver() && referee->isStarted()) {
                    ++compared;
                    EXPECT_EQ(cells(), cellsOfServer()) << seats << " seats, chair " << chair;
                    EXPECT_EQ(manager().Turn, referee->model().turn);
                }
                if (manager().canRoll() && sinceMessage > 3.7) {
                    if (++rolls == 8 && seats == 6) look("snakes-online");
                    user.click("die");
                }
                return false;
            },
            20000));
        ASSERT_FALSE(HasFailure());
        EXPECT_GT(compared, 10);
        const auto* winner = referee->model().players.front();
        EXPECT_EQ(manager().Victory_panel->seats.first(), winner->index);
        EXPECT_EQ(manager().Victory_panel->property("isLost").toBool(), chair >= 0 && winner->index != chair);
        look(chair < 0 ? "snakes-watched-result" : seats == 6 ? "snakes-six-result" : "snakes-two-result");
        user.wait(0.5);
        ASSERT_TRUE(user.click("leaveButton"));
        user.wait(0.1);
    }
}

TEST_F(SnakesTest, AfterCutsInTheMiddleOfMovesTheBoardIsRightAgain) {
    openOnline(3, 0);
    app.window().hide();
    int cuts = 0, compared = 0;
    double time = 0;
    ASSERT_TRUE(stepUntil(
        [&] {
            time += 0.05;
            const bool wasConnected = std::exchange(isConnected, std::fmod(time, 60) < 45);
            if (isConnected && !wasConnected) {
                ++cuts;
                deliverHeld();
            }
            if (std::fmod(time, 60) > 20 && isConnected && isSettled() && !referee->isOver()) {
                ++compared;
                EXPECT_EQ(cells(), cellsOfServer()) << "at " << time;
            }
            if (isConnected && manager().canRoll()) user.click("die");
            return HasFailure() || isFinished();
        },
        20000));
    EXPECT_GT(cuts, 1);
    EXPECT_GT(compared, 10);
}

TEST_F(SnakesTest, WhoDoesNotRollLosesTheTurnAndWhoLeavesTheGame) {
    openOnline(3, 0, 0);
    app.window().hide();
    ASSERT_TRUE(
        stepUntil([&] { return messages[int(Todo::SnakesAndLadders_UserCantMoveFromClient)] > 0; }, 200));
    stepUntil([&] { return manager().Turn == 1; }, 1);
    EXPECT_EQ(manager().Turn, 1);
    EXPECT_EQ(cells()[0], -1);
    referee->resign(0);
    EXPECT_FALSE(referee->isOver());
    ASSERT_TRUE(stepUntil([&] { return isFinished(); }, 20000));
    EXPECT_EQ(manager().Victory_panel->seats.last(), 0) << "wherever the bot has brought the piece";
}

TEST_F(SnakesTest, AMissedTurnTellsWhereThePiecesStand) {
    bool isTold = false;
    isLost = [&](const ObjectForSend& message) {
        isTold = message.code() == Todo::SnakesAndLadders_UserCantMoveFromClient && cellsOfServer()[1] >= 0;
        return !isTold;
    };
    openOnline(3, 0);
    app.window().hide();
    ASSERT_TRUE(stepUntil([&] { return isTold; }, 200));
    user.wait(0.2);
    EXPECT_EQ(cells(), cellsOfServer());
}

TEST_F(SnakesTest, WrongNumbersCostOnlyTheirOwnStep) {
    openOnline(2, 0, 0);
    app.window().hide();
    ASSERT_TRUE(stepUntil([&] { return manager().canRoll(); }));
    isConnected = false;
    using Action = gamelogic::SnakeAndLaddersAction;
    const auto send = [this](Todo code, Action action, int next) {
        action.RoomId = 1;
        ObjectForSend message(code);
        message.addData(action).addData(TurnObject{.chairNumber = quint8(next)});
        network->ProcessMessage(message);
        user.wait(6);
    };
    const QList<int> outside{-1, -1};
    const Todo roll = Todo::SnakesAndLadders_ActionTakeDiceConfirmFromServer;
    send(roll, {.Turn = 7, .TargetCellsIndex = {{3, 2}}, .Players_Cell_Index = outside}, 0);
    send(roll, {.Turn = 0, .TargetCellsIndex = {{3, 100}}, .Players_Cell_Index = {{-5, 200, 3}}}, 0);
    send(roll, {.Turn = 0, .TargetCellsIndex = {{9, 8}}}, 0);
    send(roll, {.Turn = 0}, 0);
    EXPECT_EQ(cells(), outside);
    send(roll, {.Turn = 0, .TargetCellsIndex = {{3, 2}}, .Players_Cell_Index = outside}, 1);
    EXPECT_EQ(cells(), QList<int>({2, -1}));
    EXPECT_EQ(manager().Turn, 1);
    // Given up: no last roll
    send(Todo::SnakesAndLadders_EndGameFromServer, {.FinishGame = true}, 0);
    EXPECT_TRUE(isFinished());
}
