#include "LogicSpadesBot.h"

#include <algorithm>

namespace gamelogic {

namespace {

//! What a card adds to the tricks of its hand, in hundredths, when all four seats play any card they may.
//! Fitted to played rounds; `AverageCards` is taken off the whole hand.
int worth(const LogicSpadesCard& card) {
    constexpr int ten = 9;
    constexpr std::array courts{45, 60, 75, 95};
    if (card.mode == SpadesCardMode::Pik) return 43 + card.Cardvalue * 17 / 2;
    return card.Cardvalue > ten ? courts[card.Cardvalue - ten - 1] : card.Cardvalue * 3;
}
constexpr int AverageCards = 318;

} // namespace

int LogicSpadesBot::ChooseBid(int seat) const {
    int tricks = -AverageCards;
    for (const LogicSpadesCard* card : server.PlayerList.at(seat).Cards)
        tricks += worth(*card);
    return std::clamp(tricks / 100, 0, 13); // rounded down: a missed bid costs more than a bag
}

int LogicSpadesBot::ChooseToPlay(int seat) const {
    const LogicSpadesCards cards = server.PlayableCards(seat);
    return cards.empty() ? -1 : cards[random.range(0, static_cast<int>(cards.size()))]->Cardindex;
}

} // namespace gamelogic
