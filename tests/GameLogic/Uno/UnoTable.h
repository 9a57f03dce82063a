#pragma once

#include "GameLogic/Uno/LogicPlyerBot.h"
#include "GameLogic/Uno/UnoLogic.h"

#include <algorithm>

using namespace gamelogic;
using CardColor = LogicUnoModes::CardColor;

// Cards by their index
inline constexpr int Yellow5 = 5, Yellow9 = 9, YellowTurn = 10, YellowSkip = 11, YellowTake2 = 12, Blue0 = 13,
                     Blue5 = 18, Blue7 = 20, BlueTake2 = 25, Red1 = 27, Red5 = 31, Red9 = 35, RedTurn = 36,
                     RedSkip = 37, RedTake2 = 38, Green3 = 42, Wild = 100, Wild2 = 101, Wild4 = 102,
                     SecondWild4 = 103;

//! A game in the middle: chosen hands, a chosen top card, seat 0 to play.
struct UnoTable {
    explicit UnoTable(const std::vector<std::vector<int>>& hands, int top = Red5, int seed = 1)
        : random(seed), model(static_cast<int>(hands.size()), random) {
        for (size_t seat = 0; seat < hands.size(); ++seat)
            for (int index : hands[seat])
                model.players[seat]->AddCard(take(index));
        LogicUnoCard* card = take(top);
        table().tableCards.push_back(card);
        table().tableColor = card->color;
        table().tableValue = card->value;
        model.SetTurn(0);
    }

    LogicUnoTable& table() { return *model.table; }
    LogicUnoPlayer& seat(int index) { return *model.players[index]; }
    bool play(int index) { return table().SendCardOnTable(index, true); }
    //! Puts all but `left` cards of the draw pile under the top card of the table.
    void drain(int left) {
        auto& pile = table().tableStorageCards;
        table().tableCards.insert(table().tableCards.begin(), pile.begin() + left, pile.end());
        pile.resize(left);
    }

    SeededRandom random;
    UnoLogic model;

private:
    LogicUnoCard* take(int index) {
        LogicUnoCard* card = model.cards[index].get();
        std::erase(table().tableStorageCards, card);
        return card;
    }
};

//! Whether every card of the deck is in exactly one place, and its holder knows it.
inline bool isDeckWhole(const UnoLogic& model) {
    std::vector<int> seen(LogicUnoModes::DeckSize);
    bool isRight = true;
    const auto count = [&](const std::vector<LogicUnoCard*>& cards, const LogicUnoPlayer* holder) {
        for (const auto* card : cards) {
            ++seen[card->index];
            isRight &= card->myPlayer == holder;
        }
    };
    count(model.table->tableCards, nullptr);
    count(model.table->tableStorageCards, nullptr);
    for (const auto& player : model.players)
        count(player->cards, player.get());
    return isRight && std::ranges::count(seen, 1) == LogicUnoModes::DeckSize;
}
