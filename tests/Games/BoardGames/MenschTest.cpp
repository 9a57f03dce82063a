#include "BoardFixture.h"

#include "Core/Records/GameIds.h"
#include "Games/Kit/Ranking.h"
#include "Games/Kit/RollingDie.h"
#include "Games/Mensch/MenschBoard.h"
#include "Games/Mensch/MenschManager.h"
#include "Games/Mensch/MenschNut.h"
#include "Referees/MenschReferee.h"

#include <gmock/gmock.h>

#include <cmath>

using gamelogic::MenschLogic;
using Todo = ObjectForSend::TodoEnum;

class MenschTest : public BoardTest {
protected:
    MenschManager& manager() { return *MenschManager::head; }

    void open(int seats) {
        enter("Mensch", PracticeTable::makeRoom(0, seats));
        manager().random.source = &random;
    }
    void openOnline(int seats, int chair, int starter = 1) {
        messages.clear();
        enterOnline(GameIds::Mensch, "Mensch", {.seats = seats, .chair = chair, .starter = starter});
        referee = dynamic_cast<referees::MenschReferee*>(server.get());
    }
    QList<int> positions() {
        QList<int> all;
        for (const MenschNut* nut : manager().Nuts)
            all.append(nut->Position);
        return all;
    }
    static QList<int> positionsOf(const MenschLogic& model) {
        QList<int> all;
        for (const auto* nut : model.Nuts)
            all.append(nut->Position());
        return all;
    }
    bool isFinished() { return manager().VictoryPanel->object()->isActive(); }
    //! Rolls, or plays one of the nuts that are lit, by a tap.
    void act() {
        if (manager().canRoll()) {
            user.click("die");
            return;
        }
        std::vector<MenschNut*> lit;
        for (MenschNut* nut : manager().Nuts)
            if (nut->Glow) lit.push_back(nut);
        if (manager().canMove() && !lit.empty())
            user.click(
                QStringLiteral("nut%1").arg(lit[size_t(random.range(0, int(lit.size())))]->Nutindex()));
    }

    referees::MenschReferee* referee = nullptr;
};

TEST_F(MenschTest, EverySeatsPathLeadsStepByStepAroundTheBoardIntoItsGoal) {
    std::set<std::pair<double, double>> goals;
    for (int seat = 0; seat < 4; ++seat) {
        std::set<std::pair<double, double>> places;
        for (int position = 0; position < MenschLogic::PathCells; ++position) {
            const QPointF place = MenschBoard::path(seat, position);
            places.emplace(place.x(), place.y());
            if (position >= MenschLogic::FirstGoal) goals.emplace(place.x(), place.y());
            if (position == 0) continue;
            const QPointF step = place - MenschBoard::path(seat, position - 1);
            // One field, or two over another seat's start, where the path may turn a corner
            EXPECT_LE(std::abs(step.x()) + std::abs(step.y()), 2 * 88) << seat << ", " << position;
        }
        EXPECT_EQ(places.size(), 41);
    }
    EXPECT_EQ(goals.size(), 16);
    EXPECT_EQ(MenschBoard::path(0, 0), QPointF(412, 940));
    EXPECT_EQ(MenschBoard::path(1, 40), QPointF(412, 500));
    EXPECT_EQ(MenschBoard::path(2, 36), QPointF(500, 60)) << "before its goal, past the last side's corner";
}

TEST_F(MenschTest, AGameAgainstBotsByTaps) {
    open(4);
    ASSERT_TRUE(user.waitFor([&] { return user.find("StartPanel"); }));
    user.wait(2.6);
    shoot("mensch-start");
    // Some turns by taps, the rest without a window
    int taps = 0;
    bool hasShot = false;
    for (int i = 0; taps < 25; ++i) {
        ASSERT_LT(i, 20000);
        user.wait(0.1);
        if (manager().canRoll()) {
            ASSERT_EQ(positions(), positionsOf(*manager().logic));
            // The words that ask for the tap take it, too
            if (taps % 2)
                ASSERT_TRUE(user.click("die"));
            else
                user.click(user.findText(QStringLiteral("تاس بریز")));
            ASSERT_FALSE(manager().canRoll());
            continue;
        }
        if (!manager().canMove()) continue;
        if (++taps > 12 && !std::exchange(hasShot, true)) shoot("mensch-table");
        const auto lit = std::ranges::find(manager().Nuts, true, &MenschNut::Glow);
        ASSERT_TRUE(user.click(QStringLiteral("nut%1").arg((*lit)->Nutindex())));
        EXPECT_FALSE(manager().canMove()) << "a tap on a lit nut plays it";
    }
    app.window().hide();
    ASSERT_TRUE(stepUntil([&] { return act(), isFinished(); }, 60000));
    app.window().show();
    user.wait(0.5);
    shootOnPhones("mensch-result");
    EXPECT_EQ(manager().VictoryPanel->seats.first(), manager().logic->Winner_Chairnumber);
    ASSERT_TRUE(user.click("leaveButton"));
    user.wait(0.2);
    EXPECT_EQ(app.scenes().count(), 1);
}

TEST_F(MenschTest, FromEverySeatAndFromTheMiddleTheTableFollowsTheReferee) {
    struct Case {
        int seats, chair;
    };
    for (const auto& [seats, chair] : {Case{2, 1}, Case{4, 2}, Case{3, -1}}) {
        openOnline(seats, chair);
        app.window().hide();
        if (chair < 0) {
            isConnected = false;
            ASSERT_TRUE(
                stepUntil([&] { return messages[int(Todo::Mencsh_StartGameFromServer)] > 20; }, 5000));
            held.clear();
            isConnected = true;
            referee->welcome(1);
            stepUntil([&] { return positions() == positionsOf(referee->model()); }, 1);
            EXPECT_EQ(positions(), positionsOf(referee->model()));
        }
        int compared = 0;
        ASSERT_TRUE(stepUntil(
            [&] {
                if (isFinished() || HasFailure()) return true;
                if (sinceMessage > 3.2 && !referee->isOver() && referee->isStarted()) {
                    ++compared;
                    EXPECT_EQ(positions(), positionsOf(referee->model()))
                        << seats << " seats, chair " << chair;
                    EXPECT_EQ(manager().Turn, referee->model().Turn);
                }
                if (chair >= 0 && sinceMessage > 3.3) {
                    if (manager().canMove() && compared > 400) look("mensch-online");
                    act();
                }
                return false;
            },
            60000));
        ASSERT_FALSE(HasFailure());
        EXPECT_GT(compared, chair < 0 ? -1 : 10);
        const int winner = referee->model().Winner_Chairnumber;
        EXPECT_EQ(manager().VictoryPanel->seats.first(), winner);
        EXPECT_EQ(manager().VictoryPanel->property("isLost").toBool(), chair >= 0 && winner != chair);
        user.wait(0.5);
        ASSERT_TRUE(user.click("leaveButton"));
        user.wait(0.1);
    }
}

TEST_F(MenschTest, AfterCutsInTheMiddleOfMovesTheBoardIsRightAgain) {
    openOnline(4, 0);
    app.window().hide();
    int cuts = 0, compared = 0;
    double time = 0;
    ASSERT_TRUE(stepUntil(
        [&] {
            time += 0.05;
            const bool wasConnected = std::exchange(isConnected, std::fmod(time, 60) < 45);
            if (isConnected && !wasConnected) {
                // Half of the cuts lose what was sent meanwhile
                if (++cuts % 2 && held.size() > 1) held.erase(held.begin(), held.end() - 1);
                deliverHeld();
            }
            if (std::fmod(time, 60) > 25 && isConnected && sinceMessage > 3.2 && !referee->isOver()) {
                ++compared;
                EXPECT_EQ(positions(), positionsOf(referee->model())) << "at " << time;
            }
            if (isConnected) act();
            return HasFailure() || isFinished();
        },
        60000));
    EXPECT_GT(cuts, 3);
    EXPECT_GT(compared, 10);
}

TEST_F(MenschTest, WhoComesBackWithARollToPlayPlaysIt) {
    openOnline(2, 0, 0);
    ASSERT_TRUE(stepUntil(
        [&] {
            if (manager().canRoll()) user.click("die");
            return manager().canMove();
        },
        2000));
    const auto room = manager().room();
    manager().LeaveRoom();
    user.wait(0.1);
    network = nullptr;
    enter("Mensch", room);
    join();
    ASSERT_TRUE(stepUntil([&] { return manager().canMove(); }, 12)) << "the server's answer to being ready";
    shoot("mensch-back");
    act();
    ASSERT_TRUE(
        stepUntil([&] { return positions()[0] + positions()[1] + positions()[2] + positions()[3] > -4; }, 5));
}

TEST_F(MenschTest, AMissedTurnTellsWhereTheNutsStand) {
    bool isTold = false;
    isLost = [&](const ObjectForSend& message) {
        isTold = message.code() == Todo::Mencsh_PlayerDidnotPlay &&
                 std::ranges::count(positionsOf(referee->model()), -1) < 12;
        return !isTold;
    };
    openOnline(3, 0);
    app.window().hide();
    ASSERT_TRUE(stepUntil([&] { return isTold; }, 2000));
    user.wait(0.2);
    EXPECT_EQ(positions(), positionsOf(referee->model()));
}

TEST_F(MenschTest, WrongNumbersCostOnlyTheirOwnStep) {
    openOnline(2, 0, 0);
    app.window().hide();
    ASSERT_TRUE(stepUntil([&] { return manager().canRoll(); }));
    isConnected = false;
    using Action = gamelogic::MenschAction;
    const auto send = [this](Todo code, Action action) {
        action.RoomId = 1;
        ObjectForSend message(code);
        message.addData(action).addData(TurnObject{.chairNumber = 0});
        network->ProcessMessage(message);
        user.wait(4);
    };
    const auto home = positions();
    auto states = referee->model().GetNutsData(referee->model().Nuts);
    states[3].My_Cell_PlayerList_Index = 41;
    states[3].CanMove = true;
    send(Todo::Mencsh_StartGameFromServer, {.NutIndex = 3, .Dice = 6, .Turn = 1, .Nuts_Data = states});
    states[3].My_Cell_PlayerList_Index = 0;
    send(Todo::Mencsh_StartGameFromServer, {.NutIndex = 3, .Dice = 6, .Turn = 1, .Nuts_Data = states.mid(1)});
    send(Todo::Mencsh_ActionTakeDiceConfirmFromServer, {.Dice = 7, .Turn = 0});
    EXPECT_EQ(positions(), home);
    EXPECT_EQ(manager().Turn, 0);
    // Given up: no last move
    send(Todo::Mencsh_EndGameFromServer, {.Turn = 1});
    EXPECT_TRUE(isFinished());
}
