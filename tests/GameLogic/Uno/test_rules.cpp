/*
 * Tests the Uno rules on small tables with chosen hands and a chosen top card, where seat 0
 * begins. A play goes through the table, which checks the card, applies its ability, adds up owed
 * draws and moves the turn, except that a wild card holds the turn until a colour is named.
 * Several tests end by checking that the deck is whole, since cards travel between hands, table
 * and draw pile and each must keep the right holder.
 */
#include "UnoTable.h"

#include "Core/Records/Serializer.h"
#include "GameLogic/Uno/UnoAction.h"

#include <gtest/gtest.h>

namespace {

TEST(UnoRules, TheDeckIsNumberedAsOnTheWire) {
    UnoTable game({{}, {}}, Red5);
    struct Case {
        int index;
        const char* name;
    };
    // The first 52 cards are 13 to a colour, 0 to 12. The second set has no 0 and so 12 to a
    // colour: index 70 is 18 past 52, and 18 = 12 + 6 gives the second colour, Blue, and value 6 +
    // 1 = 7. The cards without a colour begin at 100.
    for (const auto& [index, name] : {Case{0, "Yellow_0"},
                                      {12, "Yellow_12"},
                                      {13, "Blue_0"},
                                      {51, "Green_12"},
                                      {52, "Yellow_1"},
                                      {57, "Yellow_6"},
                                      {70, "Blue_7"},
                                      {99, "Green_12"},
                                      {101, "All_13"},
                                      {102, "All_14"}})
        EXPECT_EQ(game.model.cards[index]->name, name) << index;
    EXPECT_EQ(game.model.cards.size(), 104u);
    EXPECT_TRUE(isDeckWhole(game.model));
}

TEST(UnoRules, TheDealTurnsUpANumberAndLeavesTheTurn) {
    for (int seats = 2; seats <= 8; ++seats)
        for (int seed = 0; seed < 20; ++seed) {
            SeededRandom random(seed);
            UnoLogic model(seats, random);
            const int first = model.GetTurn();
            const QList<int> dealt = model.GiveStartCards(7);
            // Seven cards a seat in seat order, then the start card: with 3 seats 22 indices,
            // those of seat 2 from 14 to 20.
            ASSERT_EQ(dealt.size(), 7 * seats + 1);
            for (int seat = 0; seat < seats; ++seat)
                EXPECT_EQ(model.GetPlayersCard()[seat], dealt.mid(7 * seat, 7));
            const LogicUnoTable& table = *model.table;
            EXPECT_LT(model.cards[dealt.last()]->value, 10);
            EXPECT_EQ(model.GetTurn(), first);
            EXPECT_TRUE(isDeckWhole(model));

            // The table that shows the game submits the start card once more
            EXPECT_TRUE(model.table->SendCardOnTable(dealt.last(), false));
            EXPECT_EQ(table.tableCards.size(), 1u);
            EXPECT_EQ(model.GetTurn(), first);
            EXPECT_FALSE(model.table->SendCardOnTable(dealt.last(), true));
        }
}

TEST(UnoRules, WhatMayBePlayed) {
    struct Case {
        int top, owed;
        std::vector<int> playable;
    };
    const std::vector<int> hand{Red9, Blue5, Blue7, BlueTake2, Wild, Wild4};
    // With nothing owed, colour, value or a wild card will do. With draws owed, only a card that
    // adds to them counts: on RedTake2 another take-two or Wild4, on a Wild4 only the other Wild4.
    for (const Case& c : {Case{Red5, 0, {Red9, Blue5, Wild, Wild4}},
                          {RedTake2, 0, {Red9, BlueTake2, Wild, Wild4}},
                          {RedTake2, 2, {BlueTake2, Wild4}},
                          {SecondWild4, 4, {Wild4}},
                          {Red5, 2, {}}}) {
        UnoTable game({hand, {Red1}}, c.top);
        game.table().tableTakeCardValue = c.owed;
        game.seat(0).SetCardsActivities();
        std::vector<int> playable;
        for (const auto* card : game.seat(0).accessCards)
            playable.push_back(card->index);
        EXPECT_EQ(playable, c.playable) << "on " << c.top << ", owing " << c.owed;
        EXPECT_EQ(game.seat(0).cardAccessCount, int(c.playable.size()));
    }
}

TEST(UnoRules, ActionCardsMoveTheTurn) {
    struct Case {
        int card, seats, next, direction, owed;
    };
    // The next seat is counted modulo the seats: a turn with 4 goes to 0 - 1 = 3. With 2 it still
    // reaches the other player, while a skip goes 0 + 2 back to seat 0.
    for (const Case& c : {Case{Red9, 4, 1, 1, 0},
                          {RedTurn, 4, 3, -1, 0},
                          {RedTurn, 2, 1, -1, 0},
                          {RedSkip, 4, 2, 1, 0},
                          {RedSkip, 2, 0, 1, 0},
                          {RedTake2, 4, 1, 1, 2}}) {
        std::vector<std::vector<int>> hands(c.seats);
        // The second card keeps seat 0 from winning with the first.
        hands[0] = {c.card, Blue0};
        UnoTable game(hands);
        EXPECT_TRUE(game.play(c.card));
        EXPECT_EQ(game.model.turn, c.next) << c.card << " with " << c.seats;
        EXPECT_EQ(game.table().TurnZarib, c.direction);
        EXPECT_EQ(game.table().tableTakeCardValue, c.owed);
    }
}

TEST(UnoRules, RefusedPlaysChangeNothing) {
    UnoTable game({{Red9, Blue7}, {Red1}});
    // Two indices outside the deck, an own card that does not fit, one of the other player, the
    // top card itself, and one still in the draw pile.
    for (int index : {-1, 104, Blue7, Red1, Red5, Green3}) {
        EXPECT_FALSE(game.play(index)) << index;
        EXPECT_EQ(game.model.turn, 0);
        EXPECT_EQ(game.table().tableCards.size(), 1u);
    }
    EXPECT_TRUE(isDeckWhole(game.model));
}

TEST(UnoRules, AWildCardWaitsForItsColour) {
    UnoTable game({{Wild4, Blue7, Wild}, {Blue0, YellowTake2, Wild2}, {Green3}});
    EXPECT_EQ(game.table().ChangeTableColor(CardColor::Blue), -1) << "none is awaited";
    ASSERT_TRUE(game.play(Wild4));
    EXPECT_FALSE(game.play(Wild)) << "neither a second card";
    EXPECT_TRUE(game.table().PlayerTakeCard(0).isEmpty()) << "nor a draw";
    EXPECT_EQ(game.table().ChangeTableColor(CardColor::All), -1);
    EXPECT_EQ(game.model.turn, 0);

    // The answer is the number of the colour, not the next seat, although both are 1 here.
    EXPECT_EQ(game.table().ChangeTableColor(CardColor::Blue), 1);
    EXPECT_EQ(game.model.turn, 1);
    EXPECT_EQ(game.table().tableColor, CardColor::Blue);
    EXPECT_EQ(game.table().ChangeTableColor(CardColor::Red), -1);
    // Blue0 has the colour named, but neither it nor YellowTake2 nor Wild2 answers a Wild4.
    EXPECT_EQ(game.seat(1).cardAccessCount, 0) << "four draws are owed";
    EXPECT_EQ(game.table().PlayerTakeCard(1).size(), 4);
    EXPECT_EQ(game.model.turn, 2);
    EXPECT_EQ(game.table().tableTakeCardValue, 0);
}

TEST(UnoRules, OwedDrawsAddUp) {
    UnoTable game({{RedTake2, Blue7}, {BlueTake2, Blue0}, {Wild4, Red1}, {Green3}});
    EXPECT_TRUE(game.play(RedTake2));
    EXPECT_TRUE(game.play(BlueTake2));
    EXPECT_TRUE(game.play(Wild4));
    EXPECT_EQ(game.table().ChangeTableColor(CardColor::Green), 3);
    EXPECT_FALSE(game.play(Green3)) << "a card of the colour does not pay";
    // 2 + 2 + 4 = 8: each answer adds its own draws, and the first seat that cannot answer takes
    // them all.
    EXPECT_EQ(game.table().PlayerTakeCard(3).size(), 8);
    EXPECT_TRUE(game.table().PlayerTakeCard(3).isEmpty()) << "drawing ended the turn";
    EXPECT_EQ(game.model.turn, 0);
}

TEST(UnoRules, TheUsedUpPileIsRefilledFromTheTable) {
    UnoTable game({{Red9}, {Red1}, {Green3}}, Red5);
    game.drain(1);
    game.table().tableTakeCardValue = 2;
    // Two draws are owed but the pile holds one card. The debt is cleared all the same and not
    // carried on to the next seat.
    EXPECT_EQ(game.table().PlayerTakeCard(0).size(), 1) << "no more than there are";
    EXPECT_EQ(game.table().tableTakeCardValue, 0);
    EXPECT_EQ(game.table().PlayerTakeCard(1).size(), 1);
    EXPECT_EQ(game.table().tableCards.size(), 1u);
    // The top card has to stay behind when the rest goes back into the pile, as the next play is
    // measured against it.
    EXPECT_EQ(game.table().tableCards.back()->index, Red5);
    EXPECT_TRUE(isDeckWhole(game.model));

    game.drain(0);
    // It is seat 2's turn, so Red1 in seat 1's hand is refused.
    EXPECT_FALSE(game.play(Red1)) << "a refused card refills it too";
    EXPECT_FALSE(game.table().tableStorageCards.empty());
    game.drain(0);
    EXPECT_EQ(game.table().PlayerTakeCard(2).size(), 1);
    EXPECT_TRUE(isDeckWhole(game.model));
}

TEST(UnoRules, TheLastCardEndsTheGame) {
    UnoTable game({{RedTake2}, {Red1, Blue0}, {Green3}, {Blue7, Wild}});
    EXPECT_TRUE(game.play(RedTake2));
    EXPECT_EQ(game.model.FinishGame, 0);
    EXPECT_EQ(game.table().tableTakeCardValue, 2) << "its ability holds";
    // The winner comes first, then whoever holds fewer cards: seat 2 with one, before seats 1 and
    // 3 with two each.
    EXPECT_EQ(game.model.PlayersWinSortting(), QList<int>({0, 2, 1, 3}));
}

TEST(UnoAction, DefaultsAreSent) {
    // FinishGame starts at -1 because 0 is already a seat. The text is compared whole, so the
    // order of the keys counts as well.
    EXPECT_EQ(Serializer::Serialize(UnoAction()),
              R"({"Id":0,"RoomId":0,"UserId":0,"FinishGame":-1,"ChangeColorPanel":false,)"
              R"("PlayersSortingByWin":[],"PlayerTakeCardsOnTable":[],"PlayersCard":[]})");
}

} // namespace
