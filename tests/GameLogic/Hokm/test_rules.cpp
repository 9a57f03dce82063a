#include "HokmGame.h"

#include "Core/Records/Serializer.h"
#include "GameLogic/Hokm/HokmActionForSend.h"

#include <gtest/gtest.h>

#include <set>

namespace {

TEST(HokmRules, DealsTheWholeDeck) {
    HokmGame game;
    std::set<int> seen;
    for (const auto& user : game.model.Users) {
        EXPECT_EQ(user.Cards.size(), 13u);
        for (const auto* held : user.Cards) {
            EXPECT_EQ(held->MyPlayer, user.index);
            seen.insert(held->listindex);
        }
    }
    EXPECT_EQ(seen.size(), 52u);
    EXPECT_TRUE(game.model.PlayersCard.empty());
    EXPECT_EQ(game.model.Cards[13].mode, CardMode::Ghishniz);
    EXPECT_EQ(game.model.Cards[51].BasicScore, 13);

    const auto first = game.model.GetPlayersCard(5), all = game.model.GetPlayersCard(13);
    for (int chair = 0; chair < 4; ++chair)
        EXPECT_EQ(first.mid(chair * 5, 5), all.mid(chair * 13, 5));
}

TEST(HokmRules, TheKingIsDrawnOnce) {
    std::set<int> kings;
    for (int seed = 0; seed < 40; ++seed) {
        HokmGame game(7, seed);
        const int king = game.model.PostTurnTime();
        EXPECT_EQ(game.model.UserTurn, king);
        game.model.UserTurn = 2;
        EXPECT_EQ(game.model.PostTurnTime(), king);
        EXPECT_EQ(game.model.UserTurn, 2);
        EXPECT_EQ(game.model.teamking, king % 2 + 1);
        kings.insert(king);
    }
    EXPECT_EQ(kings, (std::set{0, 1, 2, 3}));
}

TEST(HokmRules, WhoTakesTheTrick) {
    constexpr int Saras = HokmeLogic::SarasMode, Naras = HokmeLogic::NarasMode;
    struct {
        int mode;
        int cards[4];
        int winner;
    } const cases[] = {
        {Khesht, {card(Del, Queen), card(Del, Ace), card(Khesht, 2), card(Del, King)}, 2},
        {Khesht, {card(Del, Queen), card(Khesht, 9), card(Khesht, 2), card(Pik, Ace)}, 1},
        {Khesht, {card(Del, 3), card(Pik, Ace), card(Ghishniz, Ace), card(Del, 2)}, 0},
        {Pik, {card(Pik, 3), card(Pik, 2), card(Pik, King), card(Pik, Ace)}, 3},
        {Saras, {card(Pik, 10), card(Pik, Jack), card(Del, Ace), card(Pik, 2)}, 1},
        {Naras, {card(Pik, 10), card(Pik, Jack), card(Pik, 2), card(Del, 2)}, 2},
        {Naras, {card(Pik, Ace), card(Del, 2), card(Khesht, 2), card(Ghishniz, 2)}, 0},
    };
    for (const auto& [mode, cards, winner] : cases) {
        HokmGame game;
        game.set({{cards[0]}, {cards[1]}, {cards[2]}, {cards[3]}}, mode);
        for (int i = 0; i < 3; ++i)
            EXPECT_EQ(game.play(cards[i]), -1);
        EXPECT_EQ(game.play(cards[3]), winner) << cards[0];
        EXPECT_EQ(game.model.UserTurn, winner);
        EXPECT_EQ(game.model.Histories,
                  QList({HokmeLogicHistoryMatch(cards[0], cards[1], cards[2], cards[3], 0, winner, 1)}));
    }
}

TEST(HokmRules, RefusesWhatMayNotBePlayed) {
    HokmGame game;
    game.set({{card(Del, 5), card(Pik, 5)},
              {card(Del, 6), card(Khesht, 6)},
              {card(Pik, 7), card(Khesht, 7)},
              {card(Del, 8), card(Pik, 8)}},
             Khesht);
    EXPECT_EQ(game.play(card(Del, 6)), HokmeLogicTable::Refused) << "not its turn";
    EXPECT_EQ(game.play(card(Del, 5)), -1);
    EXPECT_EQ(game.play(card(Pik, 5)), HokmeLogicTable::Refused) << "a second card in a trick";
    EXPECT_EQ(game.play(card(Khesht, 6)), HokmeLogicTable::Refused) << "must follow suit";
    EXPECT_EQ(game.play(card(Ghishniz, 2)), HokmeLogicTable::Refused) << "in nobody's hand";
    EXPECT_EQ(game.play(52), HokmeLogicTable::Refused);
    EXPECT_EQ(game.play(-1), HokmeLogicTable::Refused);
    EXPECT_EQ(game.model.GetTableCards(), QList{card(Del, 5)});
    EXPECT_EQ(game.play(card(Del, 6)), -1);
    EXPECT_EQ(game.play(card(Khesht, 7)), -1) << "without the led suit all may be played";
    EXPECT_EQ(game.play(card(Del, 8)), 2);
    EXPECT_EQ(game.play(card(Khesht, 7)), HokmeLogicTable::Refused) << "played before";
    EXPECT_EQ(game.play(card(Pik, 7)), -1) << "who took the trick leads what it likes";
}

//! Lets the chair with the aces take tricks until the round has ended.
TEST(HokmRules, PointsOfARoundAndTheNextKing) {
    struct {
        int king, winningTeam, losersTricks;
        int points, nextKing;
        bool endsAtThree;
    } const cases[] = {
        {0, 1, 3, 1, 0, false}, {1, 2, 0, 2, 1, false}, {1, 1, 0, 3, 2, true},
        {3, 1, 1, 1, 0, false}, {2, 2, 0, 3, 3, true},  {2, 1, 0, 2, 2, false},
    };
    for (const auto& expected : cases) {
        HokmGame game(3);
        auto& model = game.model;
        model.KingPlayer = expected.king;
        model.PostTurnTime();
        const int winner = expected.winningTeam - 1, loser = 1 - winner;
        std::vector<std::vector<int>> hands(4);
        for (int rank = 2; rank <= Ace;
             ++rank) // each chair a suit of its own, so that a trick's leader takes it
            for (int chair = 0; chair < 4; ++chair)
                hands[chair].push_back(card(chair, rank));
        game.set(hands, HokmeLogic::SarasMode);
        for (int trick = 0; trick < 7 + expected.losersTricks; ++trick) {
            model.UserTurn = trick < expected.losersTricks ? loser : winner;
            model.table.ActiveCards(model.Users[model.UserTurn].Cards);
            for (int i = 0; i < 4; ++i)
                game.play(model.Users[model.UserTurn].Cards.front()->listindex);
        }
        EXPECT_EQ(expected.winningTeam == 1 ? model.table.team_1_round : model.table.team_2_round,
                  expected.points);
        EXPECT_EQ(model.FinishGame, expected.endsAtThree);
        if (model.FinishGame) continue;
        EXPECT_EQ(model.KingPlayer, expected.nextKing);
        EXPECT_EQ(model.UserTurn, expected.nextKing);
        EXPECT_EQ(model.teamking, expected.winningTeam);
        EXPECT_EQ(model.table.team_1_dast + model.table.team_2_dast, 0);
        EXPECT_TRUE(model.Histories.isEmpty());
        EXPECT_FALSE(model.SarasOrNaras);
        EXPECT_EQ(model.GetPlayersMaximomCard().size(), 52);
        for (const auto& each : model.Cards)
            EXPECT_EQ(each.Score, each.BasicScore);
    }
}

TEST(HokmRules, MessagesOnTheWire) {
    HokmActionForSend action;
    action.RoomId = 5;
    action.Mode = -1;
    action.Histories = {{1, 2, 3, 4, 0, 3, 1}};
    EXPECT_EQ(Serializer::Serialize(action),
              R"({"Id":0,"RoomId":5,"UserId":0,"Mode":-1,"ListCards":[],"tableCards":[],"UselessCards":[],)"
              R"("Histories":[{"Player_0_CardIndex":1,"Player_1_CardIndex":2,"Player_2_CardIndex":3,)"
              R"("Player_3_CardIndex":4,"starter":0,"winner":3,"MatchNumber":1}],"PlayersCardsCount":[],)"
              R"("Player_0_Cardindex":[],"Player_1_Cardindex":[],"Player_2_Cardindex":[],)"
              R"("Player_3_Cardindex":[]})");
}

} // namespace
