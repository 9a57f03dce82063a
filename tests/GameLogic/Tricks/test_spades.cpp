/*
 * Tests Spades by driving the game through its phases: four bids open the play, PlayCard lays
 * cards until the trick is full, and setwinner then settles it and hands the lead to the winner.
 * After the last trick the round or the game is over, and only a finished round lets StartNewRound
 * deal again. The fixture swaps in chosen hands before bidding, so that tests can check which
 * cards are playable, who wins and what is scored. The thousand games at the end compare the team
 * scores with a separate reckoning.
 */
#include "GameLogic/Spades/LogicSpadesBot.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <set>

using namespace gamelogic;
using testing::ElementsAre;
using Phase = SpadesLogic::Phase;

namespace {

constexpr int Del = 0, Ghishniz = 13, Khesht = 26, Pik = 39; // the two of each suit

//! A Spades table whose hands can be set. Seat 0 begins.
struct SpadesTable : testing::Test {
    SeededRandom random{7};
    SpadesLogic game{0, random};
    LogicSpadesBot bot{game, random};

    //! Sets the hands, then the bids.
    void deal(const std::array<std::vector<int>, 4>& hands) {
        for (int seat = 0; seat < 4; ++seat) {
            game.PlayerList[seat].Cards.clear();
            for (const int card : hands[seat]) {
                // The owner on the card and the hand it lies in are two records of the same fact
                // and have to be set together.
                game.PassoreCards[card].owner = seat;
                game.PlayerList[seat].Cards.push_back(&game.PassoreCards[card]);
            }
        }
        // No card can be played before all four have bid. Tests that need other bids overwrite
        // TargetDast afterwards.
        for (int seat = 0; seat < 4; ++seat)
            game.playerbid(3);
    }
    std::vector<int> playable() {
        std::vector<int> cards;
        for (const LogicSpadesCard* card : game.PlayableCards(game.PlayerTurnIndex))
            cards.push_back(card->Cardindex);
        return cards;
    }
    // May also be given just the rest of a trick already begun, as long as the fourth card is
    // among them, because setwinner names a seat only for a full trick.
    int trick(const std::vector<int>& cards) {
        for (const int card : cards)
            EXPECT_TRUE(game.PlayCard(card)) << card;
        return game.setwinner();
    }
    void playRound() {
        while (game.phase == Phase::Bidding)
            game.playerbid(bot.ChooseBid(game.PlayerTurnIndex));
        while (game.phase == Phase::Playing || game.phase == Phase::TrickFull) {
            // A negative answer means that the trick is still open. After a settled one the loop
            // must look at the phase again, as that trick may have ended the round.
            if (game.setwinner() >= 0) continue;
            ASSERT_TRUE(game.PlayCard(bot.ChooseToPlay(game.PlayerTurnIndex)));
        }
    }
};

} // namespace

TEST_F(SpadesTable, SpadesAreLedOnlyOnceBroken) {
    deal({{{Pik, Khesht + 5, Khesht},
           {Khesht + 8, Khesht + 1, Pik + 1},
           {Del + 12, Del + 11, Pik + 2},
           {Khesht + 9, Khesht + 3, Pik + 3}}});
    EXPECT_THAT(playable(), ElementsAre(Khesht + 5, Khesht));
    EXPECT_FALSE(game.PlayCard(Pik));
    EXPECT_FALSE(game.PlayCard(Khesht + 8)) << "out of turn";
    EXPECT_TRUE(game.PlayCard(Khesht + 5));
    EXPECT_THAT(playable(), ElementsAre(Khesht + 8, Khesht + 1)) << "must follow";
    EXPECT_TRUE(game.PlayCard(Khesht + 8));
    EXPECT_THAT(playable(), ElementsAre(Del + 12, Del + 11, Pik + 2)) << "free without the suit";
    // Seat 2 has no Khesht and trumps. By the strengths checked further down, Pik + 2 counts 300
    // and Khesht + 9 only 10.
    EXPECT_EQ(trick({Pik + 2, Khesht + 9}), 2) << "a trump wins";
    EXPECT_TRUE(game.BreakePik);
    EXPECT_FALSE(game.PlayCard(Khesht)) << "the winner leads";
}

TEST_F(SpadesTable, ThrownAwayCardsNeverWin) {
    // The led Khesht is the lowest of its suit and the other three cards are all of higher rank,
    // but none follows suit and none is Pik, so seat 0 keeps the trick.
    deal({{{Khesht, Ghishniz}, {Del + 12, Del}, {Ghishniz + 12, Del + 1}, {Del + 11, Del + 2}}});
    EXPECT_EQ(trick({Khesht, Del + 12, Ghishniz + 12, Del + 11}), 0);
    EXPECT_FALSE(game.BreakePik);
}

TEST_F(SpadesTable, LeaderWithSpadesOnlyMayLeadThemAndBreaksThem) {
    deal({{{Pik, Pik + 1}, {Pik + 5, Khesht}, {Pik + 4, Pik + 3}, {Del, Del + 1}}});
    EXPECT_THAT(playable(), ElementsAre(Pik, Pik + 1));
    EXPECT_TRUE(game.PlayCard(Pik));
    // Checked after a single card: the lead itself breaks Pik, not the end of the trick.
    EXPECT_TRUE(game.BreakePik);
    EXPECT_THAT(playable(), ElementsAre(Pik + 5)) << "followers are not stuck";
}

TEST_F(SpadesTable, LaterRoundsKeepTrumpAndSetStrengthsAnew) {
    playRound();
    ASSERT_EQ(game.phase, Phase::RoundOver);
    EXPECT_TRUE(game.BreakePik);
    ASSERT_TRUE(game.StartNewRound());
    // The first call has already moved on to bidding, so a second one must not deal over it.
    EXPECT_FALSE(game.StartNewRound());
    EXPECT_EQ(game.PlayerTurnIndex, 1) << "the next seat begins";
    EXPECT_EQ(game.win, 13);
    EXPECT_TRUE(game.BreakePik) << "for the whole game";
    for (const LogicSpadesCard& card : game.PassoreCards) {
        const int rank = card.Cardindex % 13 + 1;
        // Ranks run from 1 to 13 and Pik counts a hundredfold: index 51 gives 13 * 100 = 1300, and
        // even the lowest Pik, at 100, beats a 13 of another suit. A factor applied again in each
        // round would show here.
        EXPECT_EQ(card.Score, card.Cardindex >= Pik ? rank * 100 : rank);
    }
}

TEST_F(SpadesTable, BidsGoRoundOnceFromTheStarter) {
    // A bid lies between 0 and 13. A refused one must not use up the seat's turn, otherwise the 13
    // below would not end up with seat 1.
    EXPECT_FALSE(game.playerbid(14));
    EXPECT_FALSE(game.playerbid(-1));
    EXPECT_EQ(bot.ChooseToPlay(0), -1);
    for (const int bid : {0, 13, 4})
        EXPECT_TRUE(game.playerbid(bid));
    EXPECT_TRUE(game.HasBid(2));
    EXPECT_FALSE(game.HasBid(3));
    EXPECT_TRUE(game.playerbid(2));
    // The fourth bid closed the bidding, so a fifth is refused and the turn is back at the
    // starter.
    EXPECT_FALSE(game.playerbid(2));
    EXPECT_EQ(game.PlayerList[1].TargetDast, 13);
    EXPECT_EQ(game.PlayerTurnIndex, 0);
}

TEST(SpadesScores, FollowBidsAndBags) {
    struct Case {
        int bid, tricks, bags, score, bagsAfter;
    };
    // Three tricks won on a bid of 4 cost 40; six give 40 + 2 and two bags. A bid of 0 gives 50
    // only if no trick is won. With 9 bags, a bid of 3 and 4 tricks give 31, but the tenth bag
    // takes 100, hence -69. Bags above ten are dropped too: 8 + 4 ends at 0, not 2.
    for (const Case& c : {Case{4, 4, 0, 40, 0},
                          {4, 3, 0, -40, 0},
                          {4, 6, 0, 42, 2},
                          {0, 0, 0, 50, 0},
                          {0, 2, 1, 2, 3},
                          {3, 4, 9, -69, 0},
                          {1, 5, 8, -86, 0},
                          {4, 4, 9, 40, 9}}) {
        // The call also changes the player: it stores the new bags and clears the tricks for the
        // next round.
        LogicSpadesPlayer player{.TargetDast = c.bid, .Dastvalue = c.tricks, .IllegalValue = c.bags};
        EXPECT_EQ(SpadesLogic::SetTeamScore(player), c.score) << c.bid << " bid, " << c.tricks << " won";
        EXPECT_EQ(player.IllegalValue, c.bagsAfter);
        EXPECT_EQ(player.Dastvalue, 0);
    }
}

// The parameter is the score of seat 0's team before the last trick.
struct SpadesEnd : SpadesTable, testing::WithParamInterface<int> {};

// The last trick makes the four bid by seat 0, worth 40, and the partner's nil, worth 50
TEST_P(SpadesEnd, ComesAtTwoHundred) {
    deal({{{Pik + 12}, {Pik}, {Pik + 1}, {Pik + 2}}});
    // With one card in each hand, one trick has to count as the whole round.
    game.win = 1;
    // Replaces the bids of 3 made by deal. Seats 1 and 3 now hold a nil each, which gives their
    // team 2 * 50 = 100.
    for (LogicSpadesPlayer& player : game.PlayerList)
        player.TargetDast = 0;
    game.PlayerList[0].TargetDast = 4;
    game.PlayerList[0].Dastvalue = 3;
    game.team_1_score = GetParam();
    trick({Pik + 12, Pik, Pik + 1, Pik + 2});
    EXPECT_EQ(game.team_1_score, GetParam() + 90);
    EXPECT_EQ(game.team_2_score, 100);
    EXPECT_EQ(game.phase == Phase::GameOver, game.team_1_score >= 200);
    EXPECT_EQ(game.StartNewRound(), game.team_1_score < 200);
}
// 109 + 90 = 199 falls one short of the limit and the game goes on, while 110 + 90 = 200 ends it.
INSTANTIATE_TEST_SUITE_P(Scores, SpadesEnd, testing::Values(109, 110));

TEST(SpadesGames, ThousandGamesOfBotsEnd) {
    int missed = 0, seats = 0;
    for (int seed = 0; seed < 1000; ++seed) {
        SCOPED_TRACE(seed);
        SeededRandom random(seed);
        SpadesLogic game(seed % 4, random);
        const LogicSpadesBot bot(game, random);
        std::array<int, 2> totals{};
        std::array<int, 4> bags{};
        for (int round = 1;; ++round) {
            ASSERT_LT(round, 200) << "never ends";
            std::array<int, 4> bids{}, tricks{};
            while (game.phase == Phase::Bidding) {
                const int seat = game.PlayerTurnIndex;
                ASSERT_TRUE(game.playerbid(bids[seat] = bot.ChooseBid(seat)));
            }
            std::set<int> played;
            while (game.phase == Phase::Playing) {
                const int card = bot.ChooseToPlay(game.PlayerTurnIndex);
                ASSERT_NE(card, -1) << "no legal card";
                ASSERT_TRUE(played.insert(card).second) << "played twice";
                ASSERT_TRUE(game.PlayCard(card));
                // Settling the trick puts the phase back to playing or ends the round, which in
                // turn ends this loop.
                if (game.phase == Phase::TrickFull) ++tricks[game.setwinner()];
            }
            ASSERT_EQ(played.size(), 52u);
            for (int seat = 0; seat < 4; ++seat) {
                const int extra = tricks[seat] - bids[seat];
                int score = extra < 0 ? -10 * bids[seat] : 10 * bids[seat] + extra;
                if (bids[seat] == 0 && extra == 0) score = 50;
                bags[seat] += std::max(extra, 0);
                // The penalty comes once in a round, however far past ten the bags are, and the
                // count starts again from 0.
                if (extra > 0 && bags[seat] >= 10) {
                    score -= 100;
                    bags[seat] = 0;
                }
                // Partners sit opposite each other: seats 0 and 2 add to the first total, 1 and 3
                // to the second.
                totals[seat % 2] += score;
                missed += extra < 0;
                ++seats;
            }
            ASSERT_EQ(game.team_1_score, totals[0]);
            ASSERT_EQ(game.team_2_score, totals[1]);
            ASSERT_EQ(game.phase == Phase::GameOver, std::ranges::max(totals) >= 200);
            if (game.phase == Phase::GameOver) break;
            ASSERT_TRUE(game.StartNewRound());
        }
        ASSERT_FALSE(game.StartNewRound());
        const int winner = totals[0] > totals[1] ? 0 : 1;
        // Both teams can pass 200 in the same round with equal scores, and then -1 stands for no
        // winner.
        ASSERT_EQ(game.WinnerTeam(), totals[0] == totals[1] ? -1 : winner);
    }
    // Fewer than four bids in ten may fail: of 1000 bids, at most 399.
    EXPECT_LT(missed * 10, seats * 4) << "the bots' bids are worth something";
}
