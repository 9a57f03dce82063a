#include "Core/Records/GameIds.h"
#include "GameLogic/Uno/UnoAction.h"
#include "GameLogic/Uno/UnoLogic.h"
#include "Referees/UnoReferee.h"

#include <gtest/gtest.h>

using namespace gamelogic;
using Todo = ObjectForSend::TodoEnum;

namespace {

//! A referee, with people or bots on its chairs, and what it says.
class UnoRefereeTest : public testing::Test {
protected:
    void open(int people, int bots) {
        const auto room = std::make_shared<Room>();
        room->Id = 5;
        room->StarterChairNum = 0;
        for (int chair = 0; chair < people + bots; ++chair) {
            const auto present = std::make_shared<Present>();
            present->ChairNumber = quint8(chair);
            present->IsSeat = true;
            present->user = std::make_shared<User>();
            if (chair >= people) present->user->typeUser = TypeUser::Bot;
            room->Presents.append(present);
        }
        referees::Table table{.room = room, .turnLength = 10000};
        table.tellAll = [this](const ObjectForSend& message) { heard.push_back(message); };
        table.tell = [this](int user, const ObjectForSend& message) { told[user].push_back(message); };
        table.settle = [this](const QList<GameResult::State>& all) {
            states = all;
            QList<GameResult> results;
            for (const GameResult::State state : all)
                results.append({.ChairNumber = quint8(results.size()), .GameState = state});
            return results;
        };
        referee = std::make_unique<referees::UnoReferee>(table, random);
        for (int chair = 0; chair < people; ++chair)
            send(chair, Todo::Uno_ReadyFromClient);
        wait(0.1);
    }
    void send(int chair, Todo code, UnoAction action = {}) {
        action.RoomId = 5;
        ObjectForSend message(code);
        message.addPayload(Serializer::Serialize(action), QStringLiteral("UnoAction"));
        referee->take({100 + chair, chair}, message);
    }
    void wait(double seconds) { referee->advance({time += seconds, DateTime()}); }
    const UnoLogic& model() const { return referee->model(); }
    Todo lastCode() const { return heard.back().code(); }
    UnoAction last() const { return Serializer::Deserialize<UnoAction>(heard.back().objectData[0]); }

    SeededRandom random{4};
    std::unique_ptr<referees::UnoReferee> referee;
    std::vector<ObjectForSend> heard;
    std::map<int, std::vector<ObjectForSend>> told;
    QList<GameResult::State> states;
    double time = 0;
};

TEST_F(UnoRefereeTest, TakesWhatTheRulesAllowFromWhoIsToPlay) {
    open(3, 0);
    ASSERT_EQ(lastCode(), Todo::Uno_StartGameFromServer);
    EXPECT_EQ(last().PlayersCard, model().GetPlayersCard());
    ASSERT_EQ(model().turn, 0);

    send(1, Todo::Uno_ActionTakeCardFromClient);
    send(-1, Todo::Uno_ActionTakeCardFromClient);
    send(0, Todo::Uno_ClientPlayCard, {.CardIndex = -7});
    send(0, Todo::Uno_ClientPlayCard, {.CardIndex = model().players[1]->cards[0]->index});
    EXPECT_EQ(heard.size(), 1u) << "refused";

    send(0, Todo::Uno_ActionTakeCardFromClient);
    ASSERT_EQ(lastCode(), Todo::Uno_ActionConfirmFromServer);
    EXPECT_EQ(last().PlayerTakeCardsOnTable, QList<int>{model().players[0]->cards.back()->index});
    EXPECT_EQ(last().Turn, 1);

    // Nobody but chair 1 is to play, and that one sleeps
    wait(11);
    EXPECT_EQ(heard.size(), 2u);
    wait(3);
    EXPECT_EQ(heard.size(), 3u) << "the server moves on";
    EXPECT_NE(model().turn, 1);
}

TEST_F(UnoRefereeTest, WildCardsNeedAColour) {
    for (int seed = 0;; ++seed) { // until somebody is dealt one
        random = SeededRandom(seed);
        heard.clear();
        open(2, 0);
        const auto& hand = model().players[0]->cards;
        const auto wild = std::ranges::find_if(hand, [](const auto* card) { return card->IsWild(); });
        if (wild == hand.end()) continue;
        const int card = (*wild)->index;
        send(0, Todo::Uno_ClientPlayCard, {.CardIndex = card});
        send(0, Todo::Uno_ClientPlayCard, {.CardIndex = card, .SelectedTableColor = 4});
        EXPECT_EQ(heard.size(), 1u);
        send(0, Todo::Uno_ClientPlayCard, {.CardIndex = card, .SelectedTableColor = 2});
        ASSERT_EQ(lastCode(), Todo::Uno_ServerPlayCard);
        EXPECT_EQ(last().CardIndex, card);
        EXPECT_EQ(last().SelectedTableColor, 2);
        EXPECT_EQ(last().Turn, 1);

        // Who comes now sees the colour too
        send(-1, Todo::Uno_ClientGetUpdateGame);
        ASSERT_EQ(told[99].size(), 1u);
        const auto state = Serializer::Deserialize<UnoAction>(told[99][0].objectData[0]);
        EXPECT_EQ(state.TableCard, card);
        EXPECT_EQ(state.SelectedTableColor, 2);
        EXPECT_EQ(state.PlayerTakeCardsOnTable.size(), model().table->tableTakeCardValue);
        return;
    }
}

TEST_F(UnoRefereeTest, BotsPlayOnForThoseWhoLeave) {
    open(2, 2);
    referee->resign(0);
    EXPECT_FALSE(referee->isOver());
    for (int i = 0; i < 20000 && !referee->isOver(); ++i)
        wait(1);
    ASSERT_TRUE(referee->isOver());
    ASSERT_EQ(lastCode(), Todo::Uno_EndGameFromServer);
    const QList<int> order = last().PlayersSortingByWin;
    EXPECT_EQ(order.last(), 0) << "who left is last";
    for (int chair = 0; chair < 4; ++chair)
        EXPECT_EQ(states[chair] == GameResult::State::Win, chair == order.first());
    for (const auto& result : Serializer::Deserialize<QList<GameResult>>(heard.back().objectData[2]))
        EXPECT_EQ(result.StandingPriority, order.indexOf(*result.ChairNumber) + 1);

    heard.clear();
    open(2, 0);
    referee->resign(0);
    ASSERT_TRUE(referee->isOver()) << "nobody plays alone";
    EXPECT_EQ(last().FinishGame, 1);
}

} // namespace
