#include "LogicBedelBot.h"

#include <algorithm>

namespace gamelogic {

namespace {

//! How much a card threatens to take points. The high spades catch the queen, so they go with her.
int danger(const LogicBedelCard& card) {
    if (card.listindex == BedelLogic::QueenOfPik) return 100;
    if (card.mode == BedelMode::Pik && card.listindex > BedelLogic::QueenOfPik) return 50 + card.Score;
    return card.mode == BedelMode::Del ? card.Score + 3 : card.Score;
}

} // namespace

std::vector<int> LogicBedelBot::ChooseToPass(int seat) const {
    LogicBedelCards hand = server.Players.at(seat).Cards;
    std::ranges::stable_sort(hand, std::greater{}, [](const LogicBedelCard* card) { return danger(*card); });
    hand.resize(std::min<std::size_t>(hand.size(), 3));
    return server.Getlistindex(hand);
}

int LogicBedelBot::ChooseToPlay(int seat) const {
    const LogicBedelCards cards = server.LegalCards(seat);
    return cards.empty() ? -1 : cards[random.range(0, static_cast<int>(cards.size()))]->listindex;
}

} // namespace gamelogic
