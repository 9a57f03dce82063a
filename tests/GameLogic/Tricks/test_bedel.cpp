/*
 * Tests BeDel through its real game, table and bot objects, with cards named by their index from 0
 * to 51. Passing and opening are tested over whole rounds in which the bot chooses, because the
 * table itself moves the turn and deals again after the last trick. Tests of one trick overwrite
 * hands and round state, put the cards down in seat order, then read the winner, score and turn. A
 * last test plays a thousand seeded games and keeps its own score beside the game's.
 */
#include "GameLogic/BeDel/LogicBedelBot.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <numeric>
#include <set>

using namespace gamelogic;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

namespace {

// A card is its suit's base plus 0 to 12 for the rank, so Khesht + 9 is index 35 and Pik + 12 is
// 51, the last card.
constexpr int Del = 0, Ghishniz = 13, Khesht = 26, Pik = 39; // the two of each suit

//! A BeDel table whose hands can be set.
struct BedelTable : testing::Test {
    // Members are constructed in the order of declaration, and both the game and the bot take the
    // random source, so it has to stay first.
    SeededRandom random{7};
    BedelLogic game{100, random};
    LogicBedelBot bot{game, random};

    // The back pointer must follow the card into its new hand. Other hands are not searched for
    // the card, so after two calls with the same card the last seat is its holder.
    void hold(int seat, const std::vector<int>& cards) {
        game.Players[seat].Cards = game.GetCards(cards);
        for (LogicBedelCard* card : game.Players[seat].Cards)
            card->Myplayer = &game.Players[seat];
    }
    //! Sets hands for tricks in the middle of a round, led by seat 0.
    void midRound(const std::array<std::vector<int>, 4>& hands) {
        for (int seat = 0; seat < 4; ++seat) {
            game.Players[seat].isgiveCard = true;
            hold(seat, hands[seat]);
        }
        // Four cards already played mean that the first trick is over. PointCardsAreHeldBack gets
        // the first trick back by cutting this list to one.
        game.UselessCards.assign(4, &game.Cards[Khesht]);
        // With its cards marked active, seat 0 can open a test with Del although it holds Khesht
        // and Del is not broken.
        for (LogicBedelCard* card : game.Players[0].Cards)
            card->isActive = true;
        game.Turn = 0;
    }
    // Returns the answer to the last card only: -1 while the trick is open, the winner's seat once
    // the fourth card is down.
    int play(const std::vector<int>& cards) {
        int answer = 0;
        for (const int card : cards)
            answer = game.table.PutCardOnTable(card);
        return answer;
    }
    void passAll() {
        for (int seat = 0; seat < 4; ++seat)
            game.table.Rotation3Cards(bot.ChooseToPass(seat), seat);
    }
    std::vector<int> legal(int seat) { return game.Getlistindex(game.LegalCards(seat)); }
    // Ends when a new deal changes GiveCardTurn or when the game is over. The counter goes back to
    // 0 after the round without passing, hence the test for equality and not for a smaller number.
    void playRound() {
        const int rounds = game.GiveCardTurn;
        if (game.IsPassing()) passAll();
        while (!game.FinishGame && game.GiveCardTurn == rounds)
            ASSERT_NE(game.table.PutCardOnTable(bot.ChooseToPlay(game.Turn)), LogicBedelTable::Refused);
    }
};

} // namespace

// Play goes 0, 1, 2, 3: the first cards go against it, then across, then with it, and then none are passed
TEST_F(BedelTable, PassedCardsGoToAnotherSeatEachRound) {
    // The step is added to the giver's seat, modulo 4: with 3, seat 0 gives to seat 3 and seat 2
    // to seat 1.
    for (const int step : {3, 2, 1}) {
        std::array<std::vector<int>, 4> passed;
        std::vector<int> hands;
        for (int seat = 0; seat < 4; ++seat) {
            // Checks the answer to the seat before: the table hands out nothing until the fourth
            // seat has passed.
            EXPECT_THAT(hands, testing::IsEmpty());
            passed[seat] = bot.ChooseToPass(seat);
            hands = game.table.Rotation3Cards(passed[seat], seat);
        }
        ASSERT_EQ(hands.size(), 52u);
        for (int seat = 0; seat < 4; ++seat) {
            const int receiver = (seat + step) % 4;
            // The answer is one flat list of 13 cards a seat, with the received cards last. For
            // receiver 3 they are at 49 to 51, since 3 * 13 + 10 = 49.
            EXPECT_EQ(std::vector(hands.begin() + receiver * 13 + 10, hands.begin() + receiver * 13 + 13),
                      passed[seat]);
            for (const int card : passed[seat])
                EXPECT_EQ(game.Cards[card].Myplayer->index, receiver);
        }
        // The opening card may itself have been passed, so the turn is settled by its holder after
        // the exchange.
        EXPECT_EQ(game.Turn, game.Cards[BedelLogic::OpeningCard].Myplayer->index);
        playRound();
        for (LogicBedelPlayer& player : game.Players)
            player.Score = 0; // keeps the game going
    }
    EXPECT_FALSE(game.IsPassing());
    EXPECT_THAT(legal(game.Turn), ElementsAre(BedelLogic::OpeningCard));
    playRound();
    EXPECT_TRUE(game.IsPassing());
    EXPECT_EQ(game.GiveCardTurn, 0);
}

TEST_F(BedelTable, RefusesWrongPasses) {
    const std::vector<int> own = game.Getlistindex(game.Players[0].Cards);
    const int other = game.Players[1].Cards.front()->listindex;
    // In turn: too few cards, one card twice, a card of another seat, and an index just past the
    // deck.
    for (const std::vector<int>& wrong : {std::vector{own[0], own[1]},
                                          {own[0], own[1], own[1]},
                                          {own[0], own[1], other},
                                          {own[0], own[1], 52}})
        game.table.Rotation3Cards(wrong, 0);
    EXPECT_EQ(game.table.maxvalue, 0);
    game.table.Rotation3Cards({own[0], own[1], own[2]}, 0);
    // These are seat 0's own cards, but it has already passed, so the count stays at 3 and the
    // hand at 10.
    game.table.Rotation3Cards({own[3], own[4], own[5]}, 0);
    EXPECT_EQ(game.table.maxvalue, 3);
    EXPECT_EQ(game.Players[0].Cards.size(), 10u);
}

// Also after a round: its last winner must not lead the new hand before the cards are passed
TEST_F(BedelTable, EveryRoundOpensWithTheTwoOfGhishniz) {
    // Five rounds cover the three with passing, the one without, and the first of the next cycle.
    for (int round = 0; round < 5; ++round) {
        if (game.IsPassing()) {
            for (int card = 0; card < 52; ++card)
                EXPECT_EQ(game.table.PutCardOnTable(card), 403);
            passAll();
        }
        // The 51 refusals must also leave the state alone, or the round played right after them
        // would fail.
        for (int card = 0; card < 52; ++card) {
            if (card == BedelLogic::OpeningCard) continue;
            EXPECT_EQ(game.table.PutCardOnTable(card), 403);
        }
        playRound();
        for (LogicBedelPlayer& player : game.Players)
            player.Score = 0;
    }
}

TEST_F(BedelTable, HighestCardOfTheSuitLedTakesTheTrick) {
    // Seat 2 has no Khesht and may throw Pik + 12, which outranks Khesht + 9 but is not of the
    // suit led, so seat 1 wins. No Del falls, so GiveDel stays false.
    midRound({{{Khesht + 3, Del + 5}, {Khesht + 9, Del + 12}, {Pik + 12, Pik + 3}, {Khesht + 4, Del + 2}}});
    EXPECT_EQ(game.table.PutCardOnTable(Khesht + 9), 403) << "out of turn";
    EXPECT_EQ(play({Khesht + 3}), -1);
    EXPECT_EQ(game.table.PutCardOnTable(Del + 12), 403) << "must follow";
    EXPECT_EQ(play({Khesht + 9, Pik + 12, Khesht + 4}), 1);
    EXPECT_FALSE(game.GiveDel);
    EXPECT_EQ(game.Players[1].Dast, 1);
    EXPECT_EQ(game.Turn, 1);
}

TEST_F(BedelTable, PointsGoToTheWinnerAndBreakDel) {
    // Del + 8 is the highest Del, so seat 1 takes three Del at 1 point each and the queen at 13,
    // which makes 16. The second card in each hand keeps the round going after the trick.
    midRound({{{Del + 1, Khesht},
               {Del + 8, Khesht + 1},
               {BedelLogic::QueenOfPik, Khesht + 2},
               {Del + 3, Khesht + 3}}});
    EXPECT_EQ(play({Del + 1, Del + 8, BedelLogic::QueenOfPik, Del + 3}), 1);
    EXPECT_EQ(game.Players[1].Score, 16);
    EXPECT_TRUE(game.GiveDel);
}

TEST_F(BedelTable, GameEndsWithinARound) {
    // Four Del lift seat 1 from 99 to 103, past the limit of 100, while every seat still holds a
    // card.
    game.Players[1].Score = 99;
    midRound({{{Del + 1, Khesht}, {Del + 8, Khesht + 1}, {Del + 2, Khesht + 2}, {Del + 3, Khesht + 3}}});
    play({Del + 1, Del + 8, Del + 2, Del + 3});
    EXPECT_TRUE(game.FinishGame);
    EXPECT_TRUE(legal(1).empty());
    EXPECT_EQ(game.table.PutCardOnTable(Khesht + 1), 403);
    EXPECT_EQ(game.Players[1].Cards.size(), 1u) << "no new deal";
}

TEST_F(BedelTable, PointCardsAreHeldBack) {
    const int queen = BedelLogic::QueenOfPik;
    struct Case {
        const char* what;
        std::vector<int> hand;
        bool firstTrick, leads, broken;
        std::vector<int> legal;
    };
    const Case cases[] = {
        {"leads before Del is broken", {Del, queen, Pik, Khesht}, false, true, false, {Pik, Khesht}},
        {"leads after it", {Del, queen, Pik}, false, true, true, {Del, queen, Pik}},
        {"leads with points only", {Del, queen}, false, true, false, {Del, queen}},
        {"throws away in the first trick", {Del, queen, Pik}, true, false, false, {Pik}},
        {"has points only in the first trick", {Del, queen}, true, false, false, {Del, queen}},
        {"throws away later", {Del, queen, Pik}, false, false, false, {Del, queen, Pik}},
    };
    for (const Case& c : cases) {
        // Seats 0 and 1 get the same cards, so seat 0 must take its hand again further down to be
        // their holder.
        midRound({{c.hand, c.hand, {}, {}}});
        game.GiveDel = c.broken;
        game.table.tablecards.clear();
        game.UselessCards.resize(c.firstTrick ? 1 : 4);
        game.Turn = 0;
        hold(0, c.hand);
        for (LogicBedelCard* card : game.Players[0].Cards)
            card->isActive = true;
        // No case holds a Ghishniz, so with one led the seat is free to throw away any suit, and
        // only the rule about points can limit it.
        if (!c.leads) game.table.tablecards = {&game.Cards[Ghishniz]};
        EXPECT_EQ(legal(0), c.legal) << c.what;
    }
}

TEST_F(BedelTable, BotPassesTheQueenAndWhatCatchesHer) {
    // Pik + 10 is the queen, index 49. The two higher Pik would win her in a trick, so they go
    // before the equally high Del + 12 and Khesht + 12.
    hold(0, {Del + 12, Pik + 10, Khesht + 12, Pik + 12, Pik + 11, Ghishniz});
    EXPECT_THAT(bot.ChooseToPass(0), UnorderedElementsAre(Pik + 10, Pik + 11, Pik + 12));
}

TEST(BedelGames, ThousandGamesOfBotsEnd) {
    for (int seed = 0; seed < 1000; ++seed) {
        SCOPED_TRACE(seed);
        SeededRandom random(seed);
        BedelLogic game(100, random);
        const LogicBedelBot bot(game, random);
        std::set<int> played;
        int rounds = 1;
        std::array<int, 4> expected{};
        std::vector<int> trick;
        while (!game.FinishGame) {
            if (game.IsPassing())
                for (int seat = 0; seat < 4; ++seat)
                    game.table.Rotation3Cards(bot.ChooseToPass(seat), seat);
            const int card = bot.ChooseToPlay(game.Turn);
            ASSERT_NE(card, -1) << "no legal card";
            ASSERT_TRUE(played.insert(card).second) << "played twice";
            trick.push_back(card);
            const int answer = game.table.PutCardOnTable(card);
            ASSERT_NE(answer, LogicBedelTable::Refused);
            // A seat is answered on exactly every fourth card, and -1 on the others.
            ASSERT_EQ(answer >= 0, trick.size() == 4);
            if (answer < 0) continue;
            for (const int taken : trick)
                expected[answer] += taken < 13 ? 1 : taken == 49 ? 13 : 0;
            trick.clear();
            if (played.size() < 52) continue;
            played.clear();
            // Thirteen Del and the queen's 13 make 26 points a round, however the tricks fall. A
            // round cut short by the end of the game never gets here.
            ASSERT_EQ(std::accumulate(expected.begin(), expected.end(), 0), 26 * rounds);
            ++rounds;
        }
        for (int seat = 0; seat < 4; ++seat)
            ASSERT_EQ(game.Players[seat].Score, expected[seat]);
        ASSERT_GE(std::ranges::max(expected), 100);
        // Three rounds hand out 78 points at most, so nobody can reach 100 before the fourth.
        ASSERT_GE(rounds, 4);
    }
}
