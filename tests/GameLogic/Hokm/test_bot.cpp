#include "HokmGame.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

namespace {

//! What the bot on the chair after those who have played does.
TEST(HokmBot, ChoosesByItsRules) {
    struct {
        const char* what;
        int mode;
        std::vector<int> table, hand, partner;
        int expected;
    } const cases[] = {
        {"leads the first plain ace",
         Pik,
         {},
         {card(Pik, Ace), card(Del, 3), card(Khesht, Ace), card(Del, Ace)},
         {},
         card(Khesht, Ace)},
        {"leads for its partner's trumps",
         Pik,
         {},
         {card(Khesht, 3), card(Del, 5), card(Del, 2)},
         {card(Pik, 3), card(Pik, 4), card(Pik, 5), card(Khesht, 2), card(Ghishniz, 2)},
         card(Del, 5)},
        {"two high trumps are too few for that",
         Pik,
         {},
         {card(Del, 5), card(Del, 6), card(Khesht, 3)},
         {card(Pik, 2), card(Pik, 4), card(Pik, 5), card(Khesht, 2), card(Ghishniz, 2)},
         card(Khesht, 3)},
        {"leads from the first of its shortest suits",
         Ghishniz,
         {},
         {card(Khesht, 2), card(Khesht, 3), card(Del, 9), card(Del, 8), card(Pik, 2), card(Pik, 3),
          card(Pik, 4)},
         {},
         card(Del, 8)},
        {"second: the ace of the suit",
         Pik,
         {card(Del, 5)},
         {card(Del, 3), card(Del, Ace)},
         {},
         card(Del, Ace)},
        {"second: an ace of another suit is no use",
         Pik,
         {card(Del, 5)},
         {card(Khesht, Ace), card(Khesht, 4)},
         {},
         card(Khesht, 4)},
        {"second: the lowest trump",
         Pik,
         {card(Del, Ace)},
         {card(Pik, 9), card(Pik, 4), card(Khesht, 4)},
         {},
         card(Pik, 4)},
        {"second: no trump too low to win",
         Pik,
         {card(Pik, 9)},
         {card(Pik, 4), card(Pik, 3), card(Pik, Ace)},
         {},
         card(Pik, 3)},
        {"third: leaves it to the partner's king",
         Pik,
         {card(Del, King), card(Del, 4)},
         {card(Del, Ace), card(Del, 3)},
         {},
         card(Del, 3)},
        {"third: beats a trump as cheaply as it can",
         Pik,
         {card(Del, King), card(Pik, 4)},
         {card(Pik, Ace), card(Pik, 6), card(Khesht, 2), card(Pik, 3)},
         {},
         card(Pik, 6)},
        {"third: the highest card after a low one",
         Pik,
         {card(Del, 5), card(Del, 9)},
         {card(Del, 4), card(Del, Queen), card(Del, 10)},
         {},
         card(Del, Queen)},
        {"third: saves a card that would not win",
         Pik,
         {card(Del, 5), card(Del, Ace)},
         {card(Del, 4), card(Del, Queen)},
         {},
         card(Del, 4)},
        {"last: leaves it to its partner",
         Pik,
         {card(Del, 5), card(Del, Ace), card(Del, 7)},
         {card(Pik, 2), card(Khesht, 2)},
         {},
         card(Khesht, 2)},
        {"last: takes it as cheaply as it can",
         Pik,
         {card(Del, 5), card(Del, 2), card(Del, 7)},
         {card(Del, 6), card(Del, 8), card(Del, Ace)},
         {},
         card(Del, 8)},
        {"last, low cards win: the dearest is the lowest",
         HokmeLogic::NarasMode,
         {card(Del, 5), card(Del, 9), card(Del, 10)},
         {card(Del, 2), card(Del, 4), card(Del, Ace)},
         {},
         card(Del, 4)},
    };
    for (const auto& [what, mode, table, hand, partner, expected] : cases) {
        HokmGame game;
        const int chair = int(table.size());
        std::vector<std::vector<int>> hands(4);
        for (int i = 0; i < chair; ++i)
            hands[i] = {table[i]};
        hands[chair] = hand;
        auto& beside = hands[(chair + 2) % 4];
        beside.insert(beside.end(), partner.begin(), partner.end());
        game.set(hands, mode);
        for (const int played : table)
            ASSERT_EQ(game.play(played), -1);
        EXPECT_EQ(game.model.BotPlay(), expected) << what;
        EXPECT_EQ(game.model.Bot.BotMovelist, QStringList{"AI_Pick"});
    }
}

TEST(HokmBot, DrawsACardWhenTwoHighOnesAreEqual) {
    HokmGame game;
    game.set({{card(Del, King)}, {card(Khesht, King)}, {card(Del, 3), card(Del, 4), card(Pik, 2)}}, Pik);
    game.play(card(Del, King));
    game.play(card(Khesht, King));
    std::set<int> drawn;
    for (int i = 0; i < 30; ++i)
        drawn.insert(game.model.BotPlay());
    EXPECT_EQ(drawn, (std::set{card(Del, 3), card(Del, 4)}));
    EXPECT_EQ(game.model.Bot.BotMovelist.first(), "Random_Pick");
    EXPECT_EQ(game.model.Bot.Logs.first(),
              " (0) PlayerTurn is 2 And Result is Null Bot Pick Random !   (  )   ");
}

//! Plays a whole match; `choose` gives the card for the chair to move. Judges every trick by itself.
template <class Choose>
void playMatch(HokmeLogic& model, int mode, SeededRandom& random, Choose&& choose) {
    const auto& table = model.table;
    while (!model.FinishGame) {
        model.PostTurnTime();
        const int trump = model.PickNormalHokme(mode >= 0 ? random.range(0, 4) : mode);
        const int points = table.team_1_round + table.team_2_round;
        std::set<int> played;
        std::vector<std::pair<int, int>> trick; // chair, card
        while (table.team_1_round + table.team_2_round == points) {
            const int chair = model.UserTurn, index = choose(chair);
            const int led = trick.empty() ? -1 : trick[0].second / 13;
            bool holdsLed = false;
            for (const auto* held : model.Users[chair].Cards)
                holdsLed |= held->listindex / 13 == led;
            ASSERT_TRUE(!holdsLed || index / 13 == led);
            ASSERT_TRUE(played.insert(index).second) << "played twice";
            trick.emplace_back(chair, index);
            const int result = model.table.PutCardOnTable(index);
            ASSERT_NE(result, HokmeLogicTable::Refused);
            if (trick.size() < 4) {
                ASSERT_EQ(result, -1);
                continue;
            }
            const auto strength = [&](int each) {
                const int suit = 3 - each / 13, rank = each % 13 + 1;
                if (suit == trump) return 100 + rank;
                if (each / 13 != trick[0].second / 13) return 0;
                return mode == HokmeLogic::NarasMode ? 14 - rank : rank;
            };
            const auto best = std::max_element(trick.begin(), trick.end(), [&](auto& a, auto& b) {
                return strength(a.second) < strength(b.second);
            });
            ASSERT_EQ(result, best->first);
            trick.clear();
        }
        ASSERT_TRUE(trick.empty());
        ASSERT_LE(played.size(), 52u);
    }
    EXPECT_GE(std::max(table.team_1_round, table.team_2_round), 7);
}

TEST(HokmBot, MatchesEndByTheRules) {
    for (const int mode : {0, HokmeLogic::SarasMode, HokmeLogic::NarasMode})
        for (int seed = 0; seed < 1000; ++seed) {
            SeededRandom random(seed);
            HokmeLogic model(7, random);
            playMatch(model, mode, random, [&](int) { return model.BotPlay(); });
            if (HasFatalFailure()) FAIL() << "mode " << mode << ", seed " << seed;
        }
}

TEST(HokmBot, BeatsWhoPlaysAtRandom) {
    int wins = 0;
    for (int seed = 0; seed < 1000; ++seed) {
        SeededRandom random(seed);
        HokmeLogic model(7, random);
        const int botTeam = seed % 2 + 1;
        playMatch(model, 0, random, [&](int chair) {
            return HokmeLogic::TeamOf(chair) == botTeam ? model.BotPlay()
                                                        : model.Bot.PickRandom(model.Users[chair].Cards);
        });
        wins += (model.table.team_1_round > model.table.team_2_round ? 1 : 2) == botTeam;
    }
    RecordProperty("wins", wins);
    EXPECT_GT(wins, 800);
}

} // namespace
