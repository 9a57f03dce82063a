/*
 * Picks a card by narrowing the hand to its playable cards and running the rule set for the number
 * of cards already on the table: leading, second, third or last. The rules compare Score and so
 * rely on the scale set by the choice of trump: 1 to 13 for plain cards, 100 to 1300 for trumps. A
 * rule returns null when it finds nothing, and the caller tries the next; if null reaches BotMove,
 * a random playable card is taken. Each rule overwrites log, so the log names the last one tried.
 */
#include "HokmeLogicBotPlayer.h"

#include <algorithm>
#include <array>

namespace gamelogic {

using CardMode = HokmeCardMode;

namespace {

// A trump ace scores 1300 and does not match. When low cards win, it is the two that scores 13, so
// this still finds the strongest plain card.
constexpr int PlainAce = 13;
constexpr int FirstTrump = 100;

bool isWeaker(const HokmeLogicCard* a, const HokmeLogicCard* b) { return a->Score < b->Score; }

template <class Test>
HokmeLogicCards only(const HokmeLogicCards& cards, Test&& test) {
    HokmeLogicCards kept;
    std::copy_if(cards.begin(), cards.end(), std::back_inserter(kept), test);
    return kept;
}

template <class Test>
HokmeLogicCard* firstOf(const HokmeLogicCards& cards, Test&& test) {
    const auto found = std::find_if(cards.begin(), cards.end(), test);
    return found == cards.end() ? nullptr : *found;
}

// Among equals the first is the lowest and the last the highest
HokmeLogicCard* lowest(const HokmeLogicCards& cards) {
    return cards.empty() ? nullptr : *std::min_element(cards.begin(), cards.end(), isWeaker);
}
HokmeLogicCard* highest(const HokmeLogicCards& cards) {
    // max_element would return the first of equal cards; minmax_element returns the last.
    return cards.empty() ? nullptr : *std::minmax_element(cards.begin(), cards.end(), isWeaker).second;
}

bool isTrump(const HokmeLogicCard* card) { return card->Score >= FirstTrump; }

QString flag(bool value) { return value ? QStringLiteral("True") : QStringLiteral("False"); }

} // namespace

HokmeLogicCard* HokmeLogicBotPlayer::StartWith_As_King_BeBe(const Cards& cards) {
    log = QStringLiteral("StartWith_As_King_BeBe");
    return firstOf(cards, [](const HokmeLogicCard* card) { return card->Score == PlainAce; });
}

HokmeLogicCard* HokmeLogicBotPlayer::Teammate_Request(const Cards& cards, const Cards& TeammateCards) {
    log = QStringLiteral("Teammate_Request");
    // The trump two scores exactly 100 and is not counted. Without a trump suit no card gets past
    // 100, so the rule then gives nothing.
    const auto strongTrumps =
        std::count_if(TeammateCards.begin(), TeammateCards.end(),
                      [](const HokmeLogicCard* card) { return card->Score > FirstTrump; });
    if (strongTrumps < 3) return nullptr;
    for (const CardMode mode : {CardMode::Del, CardMode::Pik, CardMode::Khesht, CardMode::Ghishniz}) {
        // A suit the partner still holds is no use, since he would have to follow it. This also
        // passes over the trump suit, of which he has at least three cards.
        if (firstOf(TeammateCards, [&](const HokmeLogicCard* card) { return card->mode == mode; })) continue;
        const auto isLow = [&](const HokmeLogicCard* card) { return card->mode == mode && card->Score < 11; };
        if (auto* card = firstOf(cards, isLow)) return card;
    }
    return nullptr;
}

HokmeLogicCard* HokmeLogicBotPlayer::PickLessvalueModeCard(const Cards& cards) {
    log = QStringLiteral("PickLessvalueModeCard");
    // Starting from all cards leaves a fallback when no plain suit is shorter, as with a hand of
    // trumps alone. Only a strictly shorter suit replaces the choice, so the order of the loop
    // settles ties: with 4 Pik, 2 Del and 2 Khesht the choice goes from Pik to Del and stays
    // there.
    Cards chosen = cards;
    for (const CardMode mode : {CardMode::Pik, CardMode::Del, CardMode::Ghishniz, CardMode::Khesht}) {
        Cards suit =
            only(cards, [&](const HokmeLogicCard* card) { return card->IsActive && card->mode == mode; });
        if (!suit.empty() && suit.size() < chosen.size() && !isTrump(suit.front())) chosen = std::move(suit);
    }
    return lowest(chosen);
}

HokmeLogicCard* HokmeLogicBotPlayer::MinOrMax(const Cards& cards, bool Hokme, bool Big) {
    log = QStringLiteral("MinOrMax=> Hokme: %1 , Big: %2").arg(flag(Hokme), flag(Big));
    if (cards.empty()) return nullptr;
    if (Hokme && Big) return isTrump(cards.back()) ? cards.back() : nullptr;
    if (Hokme) return lowest(only(cards, isTrump));
    if (!Big) return lowest(cards);
    // Only plain cards above the lowest card count, so a single card gives null and the caller
    // goes on to its next rule.
    const int least = lowest(cards)->Score;
    return highest(
        only(cards, [&](const HokmeLogicCard* card) { return !isTrump(card) && card->Score > least; }));
}

HokmeLogicCard* HokmeLogicBotPlayer::TargetBigger(const Cards& cards, const HokmeLogicCard& Bigger) {
    log = QStringLiteral("TargetBigger");
    // A higher card of another plain suit cannot take the trick, so it does not count as beating.
    // Against a 9, a hand with 11 and 13 of that suit gives the 11 and keeps the 13.
    const auto beats = [&](const HokmeLogicCard* card) {
        return card->Score > Bigger.Score && (card->mode == Bigger.mode || isTrump(card));
    };
    auto* card = lowest(only(cards, beats));
    return card ? card : MinOrMax(cards, false, false);
}

HokmeLogicCard* HokmeLogicBotPlayer::PlayHokmeWhenHaveNothing(const Cards& cards) const {
    const auto isHighPlain = [](const HokmeLogicCard* card) { return card->Score >= 11 && !isTrump(card); };
    auto* card = highest(only(cards, isHighPlain));
    return card ? card : highest(cards);
}

HokmeLogicCard* HokmeLogicBotPlayer::lead(const Cards& cards, const Cards& TeammateCards) {
    if (auto* card = StartWith_As_King_BeBe(cards)) return card;
    if (auto* card = Teammate_Request(cards, TeammateCards)) return card;
    return PickLessvalueModeCard(cards);
}

HokmeLogicCard* HokmeLogicBotPlayer::playSecond(const Cards& cards, const HokmeLogicCard& led) {
    // A hand that can follow has only cards of the led suit here, so an ace found is of that suit.
    // Otherwise the lowest trump is tried. Either must reach the led score, or the lowest card is
    // thrown away.
    auto* card = StartWith_As_King_BeBe(cards);
    if (card && card->mode != led.mode) card = nullptr;
    if (!card) card = MinOrMax(cards, true, false);
    return card && card->Score >= led.Score ? card : MinOrMax(cards, false, false);
}

HokmeLogicCard* HokmeLogicBotPlayer::playThird(const Cards& cards, const HokmeLogicCard& partner,
                                               const HokmeLogicCard& opponent) {
    // Weak means below the queen, which scores 11, or a trump from the two at 100 to the ten at
    // 900; a trump jack scores 1000 and counts as strong.
    const bool partnerIsWeak = partner.Score < 11 || (partner.Score >= 100 && partner.Score < 1000);
    if (!partnerIsWeak) {
        if (partner.Score == opponent.Score) return nullptr;
        return partner.Score > opponent.Score ? MinOrMax(cards, false, false) : TargetBigger(cards, opponent);
    }
    const auto leads = [&](const HokmeLogicCard* card) {
        return card && card->Score >= std::max(partner.Score, opponent.Score);
    };
    // The lowest trump comes first, then the highest plain card. With 5 and 9 on the table and
    // only plain 3 and 12 in hand, the 12 is played.
    auto* card = MinOrMax(cards, true, false);
    if (!card) card = MinOrMax(cards, false, true);
    if (card) {
        if (leads(card)) return card;
        if (card = MinOrMax(cards, true, true); leads(card)) return card;
    }
    return MinOrMax(cards, false, false);
}

HokmeLogicCard* HokmeLogicBotPlayer::playLast(const Cards& cards, const Cards& table) {
    // The turn alternates between the teams, so the middle card is the partner's and the outer two
    // are the opponents'. With scores 5, 12 and 9 the partner is ahead, and the lowest card is
    // enough.
    const int first = table[0]->Score, partner = table[1]->Score, last = table[2]->Score;
    if (first > std::max(partner, last)) return TargetBigger(cards, *table[0]);
    if (last > std::max(first, partner)) return TargetBigger(cards, *table[2]);
    return MinOrMax(cards, false, false);
}

int HokmeLogicBotPlayer::BotMove(int Turnindex, const Cards& hand, const Cards& TeammateCards,
                                 const Cards& tablecards) {
    log = QLatin1String("");
    // The rules do not check for themselves whether a card may be played, so the others must be
    // gone before they run.
    const Cards cards = only(hand, [](const HokmeLogicCard* card) { return card->IsActive; });
    HokmeLogicCard* card = nullptr;
    if (Turnindex == 0)
        card = lead(cards, TeammateCards);
    else if (Turnindex == 1)
        card = playSecond(cards, *tablecards[0]);
    else if (Turnindex == 2)
        card = playThird(cards, *tablecards[0], *tablecards[1]);
    else if (Turnindex == 3)
        card = playLast(cards, tablecards);

    if (!card) {
        BotLogger(Turnindex);
        BotMovelist.append(QStringLiteral("Random_Pick"));
        return PickRandom(cards);
    }
    QString line = QStringLiteral("Bot Cards : ");
    for (const auto* each : cards)
        line += QStringLiteral("{ %1 %2 } ").arg(nameOf(each->mode)).arg(each->BasicScore);
    Logs.append(line);
    Logs.append(QStringLiteral("%1 Card: %2 %3").arg(log, nameOf(card->mode)).arg(card->BasicScore));
    BotMovelist.append(QStringLiteral("AI_Pick"));
    return card->listindex;
}

int HokmeLogicBotPlayer::PickRandom(const Cards& hand) {
    const Cards cards = only(hand, [](const HokmeLogicCard* card) { return card->IsActive; });
    // The upper end of the range is excluded. With no playable card there would be nothing to
    // index, hence the demand for at least one.
    return cards[random.range(0, int(cards.size()))]->listindex;
}

void HokmeLogicBotPlayer::BotLogger(int Turnindex) {
    Logs.append(QStringLiteral(" (%1) PlayerTurn is %2 And Result is Null Bot Pick Random !   ( %3 )   ")
                    .arg(Logs.size())
                    .arg(Turnindex)
                    .arg(log));
}

} // namespace gamelogic
