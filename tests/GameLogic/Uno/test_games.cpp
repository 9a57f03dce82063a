/*
 * Tests the Uno bot by itself and then in full games. MoveByState only decides: it returns a code
 * for playing or drawing and leaves the card and colour in the bot, and the caller carries the
 * move out on the table. The games check after every step that no card is lost or doubled.
 */
#include "UnoTable.h"

#include "Core/Records/MessageCodes.h"

#include <gtest/gtest.h>

#include <array>

namespace {

constexpr int Play = int(MessageCodes::TodoEnum::Uno_ClientPlayCard);
constexpr int Draw = int(MessageCodes::TodoEnum::Uno_ActionTakeCardFromClient);

TEST(UnoBot, PlaysItsFirstCardOrDraws) {
    UnoTable game({{Blue7, Red9, Wild}, {Red1}});
    LogicPlyerBot& bot = *game.seat(0).bot;
    EXPECT_EQ(game.seat(1).bot->MoveByState(), 403);
    EXPECT_EQ(bot.MoveByState(), Play);
    // Blue7 comes first in the hand but matches neither the colour nor the value of Red5, so it is
    // passed over.
    EXPECT_EQ(bot.CardIndex, Red9);

    game.table().tableTakeCardValue = 2;
    game.table().tableValue = 12;
    EXPECT_EQ(bot.MoveByState(), Draw) << "nothing to pass the draws on with";
    EXPECT_EQ(bot.CardIndex, std::nullopt);

    UnoTable wild({{Wild, Green3}, {Red1}});
    EXPECT_EQ(wild.seat(0).bot->MoveByState(), Play);
    EXPECT_EQ(wild.seat(0).bot->CardIndex, Wild);
    // Green3 is the only card with a colour, which settles the choice.
    EXPECT_EQ(wild.seat(0).bot->Color, int(CardColor::Green));

    std::array<int, 4> chosen{};
    for (int seed = 0; seed < 100; ++seed) {
        UnoTable wilds({{Wild, Wild4}, {Red1}}, Red5, seed);
        ++chosen.at(int(wilds.seat(0).bot->BotPickColor()));
    }
    EXPECT_EQ(std::ranges::count(chosen, 0), 0) << "any colour, when it holds none";
}

TEST(UnoGames, EndWithEveryCardInOnePlace) {
    int reshuffles = 0;
    // 2 + seed % 7 runs from 2 to 8 seats, with 300 games for each.
    for (int seed = 0; seed < 2100; ++seed) {
        SeededRandom random(seed);
        UnoLogic model(2 + seed % 7, random);
        model.GiveStartCards(7);
        int steps = 0;
        while (model.FinishGame == -1) {
            ASSERT_LT(++steps, 20000) << "game " << seed << " does not end";
            const int seat = model.turn;
            LogicPlyerBot& bot = *model.players[seat]->bot;
            const size_t played = model.table->tableCards.size();
            // Now and then somebody draws who need not
            if (bot.MoveByState() == Play && random.range(0, 10) > 0) {
                ASSERT_TRUE(model.table->SendCardOnTable(*bot.CardIndex, true));
                // A wild card leaves the turn open until a colour is named, so this must come
                // before the next move.
                if (model.table->ChangeColorPanel) {
                    ASSERT_EQ(model.table->ChangeTableColor(CardColor(*bot.Color)), *bot.Color);
                }
            } else {
                model.table->PlayerTakeCard(seat);
            }
            // A move adds at most one card to the table, so fewer cards than before mean that the
            // table was emptied into the draw pile.
            reshuffles += model.table->tableCards.size() < played;
            ASSERT_TRUE(isDeckWhole(model)) << "game " << seed << ", step " << steps;
        }
        EXPECT_TRUE(model.players[model.FinishGame]->cards.empty());
        EXPECT_EQ(model.PlayersWinSortting().first(), model.FinishGame);
    }
    EXPECT_GT(reshuffles, 100) << "draw piles should have been used up";
}

} // namespace
