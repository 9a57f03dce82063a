#pragma once

#include "HokmeLogicCard.h"

#include "GameLogic/Random.h"

#include <QStringList>

namespace gamelogic {

//! Chooses cards and trumps for the seats without a person: a list of rules, tried in an order that depends
//! on how many cards lie on the table. It knows its partner's hand. It keeps nothing between two decisions
//! but the log of them.
class HokmeLogicBotPlayer {
public:
    using Cards = HokmeLogicCards;

    HokmeLogicBotPlayer(Cards PassoreCards, Random& random)
        : AllCards(std::move(PassoreCards)), random(random) {}

    //! The card to play. At least one card of `hand` must be playable; `Turnindex` is the number of cards on
    //! the table.
    int BotMove(int Turnindex, const Cards& hand, const Cards& TeammateCards, const Cards& tablecards);
    //! The trump that a king names: always a suit.
    int PickHokme() { return random.range(0, 4); }
    int PickRandom(const Cards& hand);

    // The rules choose from playable cards. Those that give nothing when they do not apply return null.

    //! An ace that is no trump.
    HokmeLogicCard* StartWith_As_King_BeBe(const Cards& cards);
    //! A low card for a partner who is strong in trumps and has none of its suit.
    HokmeLogicCard* Teammate_Request(const Cards& cards, const Cards& TeammateCards);
    //! The lowest of the shortest plain suit.
    HokmeLogicCard* PickLessvalueModeCard(const Cards& cards);
    //! A low or high trump, or a low or high card of the rest.
    HokmeLogicCard* MinOrMax(const Cards& cards, bool Hokme, bool Big);
    //! The cheapest card that beats another, or the lowest of all.
    HokmeLogicCard* TargetBigger(const Cards& cards, const HokmeLogicCard& Bigger);
    HokmeLogicCard* PlayHokmeWhenHaveNothing(const Cards& cards) const;

    void BotLogger(int Turnindex);

    QStringList BotMovelist; //!< how each decision was made
    Cards AllCards;          //!< the deck
    QString log;             //!< the last rule tried for the current decision
    QStringList Logs;

private:
    HokmeLogicCard* lead(const Cards& cards, const Cards& TeammateCards);
    HokmeLogicCard* playSecond(const Cards& cards, const HokmeLogicCard& led);
    HokmeLogicCard* playThird(const Cards& cards, const HokmeLogicCard& partner,
                              const HokmeLogicCard& opponent);
    HokmeLogicCard* playLast(const Cards& cards, const Cards& table);

    Random& random;
};

} // namespace gamelogic
