#include "UnoFixture.h"

#include "Games/Uno/uno_network.h"
#include "Referees/UnoReferee.h"

#include <set>

using Todo = ObjectForSend::TodoEnum;

namespace {

//! The table with a referee in place of the connection to the server.
class OnlineUnoTest : public UnoTest {
protected:
    void openOnline(const Seating& seating) {
        enterOnline(GameIds::Uno, "UNO", seating);
        if (HasFatalFailure()) return;
    }
    const gamelogic::UnoLogic& rules() const {
        return static_cast<referees::UnoReferee*>(server.get())->model();
    }
    //! The screen shows what the server has, once it has shown all news.
    void compare() {
        const bool isIdle = manager().UpdateClientData && !manager().isBusy() && sinceMessage > 0.1;
        // News that have waited come in the next frame
        if (!std::exchange(m_wasIdle, isIdle) || !isIdle || server->isOver()) return;
        ++compared;
        ASSERT_TRUE(isDeckWhole());
        for (const uno_player* player : manager().players) {
            const QList<int> hand = player->GetCardsIndex(), wanted = rules().GetPlayersCard()[player->index];
            ASSERT_EQ(std::set<int>(hand.begin(), hand.end()), std::set<int>(wanted.begin(), wanted.end()));
        }
        ASSERT_EQ(manager().Turn, rules().turn);
        ASSERT_EQ(manager().table->Top()->number, rules().table->tableCards.back()->index);
        ASSERT_EQ(manager().table->tableColor, rules().table->tableColor);
        ASSERT_EQ(manager().table->tableTakeCardValue, rules().table->tableTakeCardValue);
        ASSERT_EQ(manager().table->TurnZarib, rules().table->TurnZarib);
    }
    void send(Todo code, gamelogic::UnoAction action) {
        action.RoomId = manager().room()->Id;
        ObjectForSend message(code);
        message.addPayload(Serializer::Serialize(action), QStringLiteral("UnoAction"));
        message.addPayload(Serializer::Serialize(server->turn()), QStringLiteral("TurnObject"));
        network->ProcessMessage(message);
        wait(3);
    }
    bool playToTheEnd() {
        return stepUntil(
            [this] {
                if (user.find("leaveButton") || HasFatalFailure()) return true;
                playUnoTurn(user);
                compare();
                return false;
            },
            3000);
    }
    int compared = 0;

private:
    bool m_wasIdle = false;
};

TEST_F(OnlineUnoTest, ThePlayerSeesTheServersGame) {
    openOnline({.seats = 4, .chair = 2, .starter = 1});
    ASSERT_TRUE(playToTheEnd());
    EXPECT_GT(compared, 100);
    EXPECT_EQ(manager().victory->seats.first(), rules().FinishGame);
    EXPECT_EQ(own().index, 2);
}

TEST_F(OnlineUnoTest, AViewerFollowsAGameOfEight) {
    openOnline({.seats = 8, .chair = -1});
    ASSERT_TRUE(stepUntil([] { return manager().UpdateClientData && !manager().isBusy(); }));
    wait(8);
    shoot("uno-viewer");
    EXPECT_FALSE(own().isOwn());
    // Newcomers are told once more how the game stands
    ASSERT_TRUE(stepUntil([this] { return sinceMessage < 0.1; }));
    wait(0.2);
    ASSERT_TRUE(stepUntil([] { return !manager().isBusy(); }));
    server->welcome(1);
    wait(0.1);
    EXPECT_FALSE(manager().isBusy()) << "nothing is dealt again";
    ASSERT_TRUE(playToTheEnd());
    EXPECT_GT(compared, 100);
}

TEST_F(OnlineUnoTest, ACardHeldAtTheEndOfTheTurnGoesBack) {
    openOnline({.seats = 2});
    reachOwnTurn();
    uno_card* card = own().accessCards.back();
    user.press(card->object()->mapToScene({12, 30}));
    wait(0.2);
    user.move(onTable());
    ASSERT_TRUE(own().hand->IsDragging());
    shoot("uno-drag");
    ASSERT_TRUE(stepUntil([] { return !manager().isYourTurn(); }));
    wait(1);
    EXPECT_EQ(own().hand->dragged(), nullptr);
    compare();
    user.release(onTable());
    if (card->myPlayer) { // the server may have played it
        EXPECT_GT(middleOf(*card).y(), onTable().y() + 200);
    }

    // So does one that the server never takes
    reachOwnTurn();
    takesRequests = false;
    card = own().accessCards.back();
    dragOut(user, *card);
    wait(0.5);
    EXPECT_EQ(own().hand->dragged(), card) << "it waits for the server";
    if (card->isWild()) user.click("colourG");
    ASSERT_TRUE(stepUntil([] { return !manager().isYourTurn(); }));
    wait(1);
    EXPECT_EQ(own().hand->dragged(), nullptr);
    EXPECT_FALSE(user.find("colourR"));
    compare();
}

TEST_F(OnlineUnoTest, ACutConnectionCostsNothing) {
    openOnline({.seats = 5, .chair = 1});
    reachOwnTurn();
    for (const double seconds : {5., 20., 60.}) {
        isConnected = false;
        for (double time = 0; time < seconds; time += 0.1)
            step(0.1);
        isConnected = true;
        deliverHeld();
        wait(12);
        compare();
    }
    for (int cut = 0; cut < 2; ++cut) { // long ones, whose news are lost
        reachOwnTurn();
        playUnoTurn(user);
        loseNews(12);
        const int before = compared;
        ASSERT_TRUE(stepUntil(
            [&] {
                compare();
                return compared > before || HasFatalFailure();
            },
            8))
            << cut;
        ASSERT_FALSE(HasFatalFailure()) << cut;
    }
    ASSERT_TRUE(playToTheEnd());
}

TEST_F(OnlineUnoTest, WhoComesBackSeesTheGame) {
    isLost = [](const ObjectForSend& message) { return message.code() == Todo::Uno_StartGameFromServer; };
    openOnline({.seats = 3, .chair = 1});
    ASSERT_TRUE(stepUntil([] { return manager().UpdateClientData && !manager().isBusy(); }, 200));
    EXPECT_FALSE(manager().startturn->object()->isActive());
    ASSERT_TRUE(playToTheEnd());
    EXPECT_GT(compared, 50);
}

TEST_F(OnlineUnoTest, ALongHandCanBePlayedFrom) {
    openOnline({.seats = 8});
    reachOwnTurn();
    QList<int> hand{0,  2,  5,  9,  11, 57, 13, 15, 17, 20, 25,  26, 28,
                    31, 33, 36, 82, 40, 42, 45, 47, 49, 92, 100, 103};
    send(Todo::Uno_ServerUpdateGameState,
         {.Turn = 0,
          .TableCard = 7,
          .TableZarib = -1,
          .PlayersCard = {hand, {1}, {3, 4}, {6, 8, 10}, {12}, {14}, {16}, {18}}});
    wait(1);
    shoot("uno-25");
    ASSERT_EQ(own().cards.size(), 25u);
    ASSERT_EQ(own().accessCards.size(), 11u);
    for (const uno_card* card : own().accessCards) {
        const QRectF box = card->object()->mapRectToScene(card->object()->boundingRect());
        EXPECT_TRUE(QRectF(app.window().contentItem()->boundingRect()).contains(box));
        const QPointF point = card->object()->mapToScene({12, 30});
        user.press(point);
        step(0.1);
        EXPECT_EQ(own().hand->dragged(), card);
        user.release(point);
        wait(0.4);
        EXPECT_EQ(own().hand->dragged(), nullptr) << "let go over the hand, it is taken back";
    }
    EXPECT_TRUE(manager().isYourTurn());

    // A wild card is sent with its colour
    std::vector<gamelogic::UnoAction> sent;
    network->peer = [&](const ObjectForSend& message) {
        sent.push_back(Serializer::Deserialize<gamelogic::UnoAction>(message.objectData[0]));
    };
    manager().players[2]->SetEffect(QStringLiteral("reverse"));
    manager().players[5]->SetEffect(QStringLiteral("skip"));
    manager().players[7]->SetEffect(QStringLiteral("uno"));
    wait(0.7);
    shoot("uno-effects");
    dragOut(user, *manager().cards[100]);
    wait(0.6);
    shoot("uno-colour");
    EXPECT_TRUE(sent.empty());
    ASSERT_TRUE(user.click("colourB"));
    wait(0.1);
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(sent[0].CardIndex, 100);
    EXPECT_EQ(sent[0].SelectedTableColor, 1);
    EXPECT_FALSE(user.find("colourB"));
    send(Todo::Uno_ServerPlayCard,
         {.CardIndex = 100, .SelectedTableColor = 1, .Turn = 7, .TableTakeCardValue = 0, .TableZarib = -1});
    shoot("uno-chosen");
    EXPECT_EQ(manager().table->tableColor, uno_card::Modes::CardColor::Blue);
}

TEST_F(OnlineUnoTest, NonsenseFromTheServerSkipsOnlyItself) {
    openOnline({.seats = 3});
    const gamelogic::UnoAction play{.CardIndex = 400, .Turn = 77, .TableTakeCardValue = 0, .TableZarib = 1};
    send(Todo::Uno_ServerPlayCard, play); // before there is a deck
    send(Todo::Uno_StartGameFromServer, {.TableCard = -3});
    reachOwnTurn();
    send(Todo::Uno_ServerPlayCard, play);
    send(Todo::Uno_ActionConfirmFromServer,
         {.Turn = 1, .TableTakeCardValue = 0, .PlayerTakeCardsOnTable = {-1, 104, 5000}});
    send(Todo::Uno_EndGameFromServer,
         {.CardIndex = -9, .FinishGame = 12, .PlayersSortingByWin = {9, 1, 1, -2}});
    ASSERT_TRUE(user.find("leaveButton"));
    EXPECT_EQ(manager().victory->seats, QList<int>({1, 0, 2}));
}

} // namespace
