/*
 * Checks the rules of Shelem directly on ShelemLogic, with no messages or clock between: the deal,
 * the bidding, the discards, trump, following suit, tricks and the score of a round. A game must
 * go through bidding and the king's discards before a card can be played, and startPlaying takes
 * those steps in order. Tests then overwrite the turn and the hands, so that a case depends on the
 * cards it lists and not on the deal. Games made inside loops share the fixture's random numbers
 * but not its state.
 */
#include "GameLogic/Shelem/ShelemLogic.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

namespace {

using namespace gamelogic;
using State = ShelemLogic::State;
using CardType = ShelemCard::CardType;
using enum ShelemCard::CardType;

// The jokers come after the 52 plain cards, so 54 is the first id that does not exist.
constexpr int BlackJoker = 52, RedJoker = 53;
// Ranks run from 2 to 14, the ace, and fill 13 ids in a suit: rank 9 of suit number 1 is 13 + 9 -
// 2 = 20.
constexpr int card(CardType suit, int rank) { return int(suit) * 13 + rank - 2; }

// Replaces a hand with pointers to the game's own cards, so changes to game.cards show in the
// hand. Other hands are not searched: a card dealt elsewhere is then held twice, and tests should
// set the hands they rely on.
void give(ShelemLogic& game, int seat, const std::vector<int>& ids) {
    game.players[seat]->cards.clear();
    for (const int id : ids)
        game.players[seat]->AddCard({&game.cards[id]});
}

//! Seat 0 is king and has these cards to lead.
void startPlaying(ShelemLogic& game, const std::vector<int>& kingsCards) {
    game.StartBidding();
    game.turn = 0;
    // This bid ends the bidding at once and makes seat 0 king, without three passes.
    game.ChangeBidderTurn(0, ShelemBidding::Shelem);
    game.GetExtraCards(0);
    // An empty list lets the game choose the six discards, unlike a list of the wrong length,
    // which is refused.
    ASSERT_EQ(game.ApplyExtraCardsAndStartPlayFirstCard(0, {}).size(), 6);
    give(game, 0, kingsCards);
    // Must follow the exchange of the hand, so that the turn starts with the cards given here.
    game.players[0]->StartTurn();
}

// The random numbers are declared first because the game is constructed with them.
struct Shelem : testing::Test {
    SeededRandom random{7};
    ShelemLogic game{random};
};

TEST_F(Shelem, DealsAllCardsAndMovesTheFirstBidderOn) {
    std::set<int> cards;
    game.StartBidding();
    for (const ShelemCardIds& hand : game.GetPlayersCards()) {
        EXPECT_EQ(hand.size(), 12);
        cards.insert(hand.begin(), hand.end());
    }
    EXPECT_EQ(game.table.kingExtraCards.size(), 6);
    for (const ShelemCard* extra : game.table.kingExtraCards)
        cards.insert(extra->id);
    // Four hands of 12 and the six extra cards make 54. A set drops repeats, so a card dealt twice
    // would lower the count.
    EXPECT_EQ(cards.size(), 54);

    const int first = game.turn;
    game.ResetRound();
    game.StartBidding();
    EXPECT_EQ(game.turn, (first + 1) % 4);
}

TEST_F(Shelem, Bidding) {
    struct Case {
        const char* name;
        std::vector<std::pair<int, bool>> bids; //!< and whether they are taken
        int king, value;
    };
    // Bids start at seat 0, and 0 is a pass. In "who passed is skipped" seat 0 passes, 1 bids 105,
    // 2 bids 110, 3 passes, the turn jumps over 0, 1 bids 115 and 2 passes: seat 1 is king at 115.
    // If the first three pass, seat 3 has to take 105 without having bid. A bid of 200 ends the
    // bidding at once, but 205 still waits for three passes.
    for (const Case& c : {
             Case{"nobody raises", {{0, true}, {0, true}, {0, true}}, 3, 105},
             Case{"all points end it at once", {{110, true}, {200, true}}, 1, 200},
             Case{"only above the top bid",
                  {{110, true}, {110, false}, {115, true}, {0, true}, {0, true}, {0, true}},
                  1,
                  115},
             Case{"who passed is skipped",
                  {{0, true}, {105, true}, {110, true}, {0, true}, {115, true}, {0, true}},
                  1,
                  115},
             Case{"above all points it goes on",
                  {{205, true}, {200, false}, {0, true}, {0, true}, {0, true}},
                  0,
                  205},
         }) {
        SCOPED_TRACE(c.name);
        ShelemLogic game(random);
        game.StartBidding();
        game.turn = 0;
        for (const auto& [bid, taken] : c.bids) {
            // Offered by the seat after the right one. It must leave the turn and the top bid
            // alone, or the proper bid on the next line would go wrong.
            EXPECT_FALSE(game.ChangeBidderTurn((game.turn + 1) % 4, 195)) << "out of turn";
            EXPECT_EQ(game.ChangeBidderTurn(game.turn, quint8(bid)), taken);
        }
        EXPECT_EQ(game.gameState, State::RemoveExtraCards);
        EXPECT_EQ(game.GetKing(), c.king);
        EXPECT_EQ(game.turn, c.king);
        EXPECT_EQ(game.players[c.king]->team.SelectedBid, c.value);
        EXPECT_FALSE(game.ChangeBidderTurn(c.king, 0)) << "the king could pass after the bidding";
    }
}

TEST_F(Shelem, TheKingLaysSixOfHisOwnCardsAside) {
    game.StartBidding();
    game.turn = 2;
    ASSERT_TRUE(game.ChangeBidderTurn(2, 200));
    EXPECT_TRUE(game.GetExtraCards(1).isEmpty());
    const ShelemCardIds extra = game.GetExtraCards(2);
    EXPECT_EQ(game.GetExtraCards(2), extra) << "asked twice, given once";
    const ShelemCardIds hand = game.GetPlayersCards()[2];
    ASSERT_EQ(hand.size(), 18);

    const ShelemCardIds six = hand.mid(3, 6);
    // Each list breaks one rule: a repeated card, a card of seat 0, an id past the last card. The
    // two slices below have one card too few and one too many.
    ShelemCardIds twice = six, foreign = six, unknown = six;
    twice[5] = twice[0];
    foreign[5] = game.GetPlayersCards()[0][0];
    unknown[5] = 54;
    for (const ShelemCardIds& wrong : {twice, foreign, unknown, hand.mid(0, 5), hand.mid(0, 7)})
        EXPECT_TRUE(game.ApplyExtraCardsAndStartPlayFirstCard(2, wrong).isEmpty());
    EXPECT_TRUE(game.ApplyExtraCardsAndStartPlayFirstCard(0, game.GetPlayersCards()[0].mid(0, 6)).isEmpty());
    // A refused list must not have removed anything, not even the valid cards in front of the
    // wrong one.
    EXPECT_EQ(game.GetPlayersCards()[2], hand);

    EXPECT_EQ(game.ApplyExtraCardsAndStartPlayFirstCard(2, six), six);
    EXPECT_EQ(game.GetPlayersCards()[2], hand.mid(0, 3) + hand.mid(9));
    EXPECT_EQ(game.gameState, State::DeclaringHokm);
    // The discards are worth 5 like a trick, plus the points of their cards. Seat 2 is even, so
    // they go to team0.
    int points = 5;
    for (const quint8 id : six)
        points += game.cards[id].score;
    EXPECT_EQ(game.table.team0.CurrentRoundScore, points);
    EXPECT_EQ(game.table.team0.MatchCount, 0) << "the discards are no trick";
    // He still holds these six, so it is only the state that forbids a second time.
    EXPECT_TRUE(game.ApplyExtraCardsAndStartPlayFirstCard(2, hand.mid(0, 3) + hand.mid(9, 3)).isEmpty());
}

TEST_F(Shelem, TheFirstCardNeedsATrump) {
    startPlaying(game, {BlackJoker, card(Hearts, 2)});
    give(game, 1, {card(Clubs, 2)});
    // Neither a missing trump, nor a joker, nor a number outside the suits will do, and the
    // refusal must leave the king free to try again.
    for (const std::optional<CardType> none : {std::optional<CardType>(), {Joker}, {None}, {CardType(9)}}) {
        EXPECT_FALSE(game.PlayCard(0, BlackJoker, none));
        EXPECT_EQ(game.gameState, State::DeclaringHokm);
    }
    EXPECT_FALSE(game.PlayCard(1, card(Clubs, 2), Hearts)) << "not the king";
    EXPECT_TRUE(game.PlayCard(0, BlackJoker, Clubs));
    EXPECT_EQ(game.table.Hokme, Clubs);
    EXPECT_EQ(game.table.currentMatch.backgroundType, Clubs) << "a joker asks for trump";
    // Seat 1 may play only a card marked active. The Spades passed along is ignored, since trump
    // was fixed by the first card.
    EXPECT_TRUE(game.PlayCard(
        1, std::ranges::find(game.players[1]->cards, true, &ShelemCard::IsActive)[0]->id, Spades));
    EXPECT_EQ(game.table.Hokme, Clubs) << "declared once";
}

// Trump is spades, seat 0 leads
TEST_F(Shelem, FollowingSuit) {
    const int heart = card(Hearts, 9), spade = card(Spades, 9), club = card(Clubs, 9);
    struct Case {
        const char* name;
        int lead;
        std::vector<int> hand, playable;
    };
    for (const Case& c : {
             Case{"a joker does not follow a plain suit", card(Hearts, 3), {heart, spade, RedJoker}, {heart}},
             Case{"without the suit all go",
                  card(Hearts, 3),
                  {club, spade, RedJoker},
                  {club, spade, RedJoker}},
             Case{"a joker follows trump", card(Spades, 3), {heart, spade, RedJoker}, {spade, RedJoker}},
             Case{"and has to", card(Spades, 3), {heart, club, RedJoker}, {RedJoker}},
             Case{"a joker asks for trump", BlackJoker, {heart, spade, RedJoker}, {spade, RedJoker}},
         }) {
        SCOPED_TRACE(c.name);
        ShelemLogic fresh(random);
        startPlaying(fresh, {c.lead});
        give(fresh, 1, c.hand);
        // Seat 1 needs its hand before this call, because playing a card marks what the next seat
        // may answer with.
        ASSERT_TRUE(fresh.PlayCard(0, c.lead, Spades));
        for (const int id : c.hand)
            EXPECT_EQ(fresh.cards[id].IsActive, std::ranges::count(c.playable, id) == 1) << id;
        // The unplayable cards are tried first, while it is still seat 1's turn. The || keeps
        // playable ones from being played here, which would end that turn.
        for (const int id : c.hand)
            EXPECT_TRUE(std::ranges::count(c.playable, id) || !fresh.PlayCard(1, id)) << id;
        EXPECT_TRUE(fresh.PlayCard(1, c.playable.back()));
        EXPECT_FALSE(fresh.PlayCard(1, c.playable.back())) << "played twice";
    }
}

// Trump is spades
TEST_F(Shelem, TheStrongestCardTakesTheTrick) {
    struct Case {
        std::array<int, 4> cards;
        int winner, score;
    };
    // A trick is worth 5 plus its cards. In the first case two aces at 10 and a five make 25 + 5 =
    // 30, and the ace of clubs loses because it is neither the suit led nor trump. In the second
    // the lowest trump beats an ace. The jokers stand above the ace of trump, the red one over the
    // black.
    for (const Case& c : {
             Case{{card(Hearts, 9), card(Hearts, 14), card(Clubs, 14), card(Hearts, 5)}, 1, 30},
             Case{{card(Hearts, 14), card(Hearts, 2), card(Spades, 2), card(Diamonds, 14)}, 2, 25},
             Case{{card(Spades, 14), card(Spades, 2), BlackJoker, RedJoker}, 3, 50},
             Case{{BlackJoker, card(Spades, 14), card(Spades, 10), card(Hearts, 3)}, 0, 40},
         }) {
        ShelemLogic fresh(random);
        startPlaying(fresh, {c.cards[0]});
        for (int seat = 1; seat < 4; ++seat)
            give(fresh, seat, {c.cards[seat]});
        for (int seat = 0; seat < 4; ++seat)
            ASSERT_TRUE(fresh.PlayCard(seat, c.cards[seat], Spades));
        // The finished trick can still be read after its fourth card, and its winner is already on
        // turn.
        const ShelemMatch trick = fresh.GetCurrentMatch();
        EXPECT_EQ(trick.winnerPlayerId, c.winner);
        EXPECT_EQ(trick.score, c.score);
        EXPECT_EQ(fresh.turn, c.winner);
    }
}

TEST(ShelemTeam, RoundScore) {
    struct Case {
        bool isKing;
        int bid, points, tricks, result;
    };
    // A king's team that reaches its bid keeps its points, one that misses it loses the bid, and
    // without a single trick it loses double: -2 * 120 = -240. Twelve tricks bring 400 to either
    // team, even for a bid of 205 that 200 points cannot reach.
    for (const Case& c : {
             Case{true, 120, 130, 7, 130},
             Case{true, 120, 110, 3, -120},
             Case{true, 120, 80, 0, -240},
             Case{true, 120, 200, 12, 400},
             Case{true, 205, 200, 12, 400},
             Case{false, 0, 70, 5, 70},
             Case{false, 0, 0, 0, 0},
             Case{false, 0, 140, 12, 400},
         }) {
        ShelemTeam team;
        // A total other than 0 shows that the result is added to it and that the old total is
        // kept.
        team.TotalScore = 50;
        if (c.isKing) team.SetTeamKing(c.bid);
        team.CurrentRoundScore = c.points;
        team.MatchCount = c.tricks;
        // Replaces the points in CurrentRoundScore with the result, so both counts must be filled
        // in before.
        team.CalculateRoundScore();
        EXPECT_EQ(team.CurrentRoundScore, c.result) << c.bid << " " << c.points;
        EXPECT_EQ(team.TotalScore, 50 + c.result);
        EXPECT_EQ(team.PreviousTotalScore, 50);
    }
}

} // namespace
