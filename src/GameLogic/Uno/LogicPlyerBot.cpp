/*
 * Picks a seat's next step from its hand and leaves the result in `CardIndex` and `Color`, while
 * the returned code says whether to play or draw. The playable cards are worked out afresh before
 * the choice.
 */
#include "LogicPlyerBot.h"

#include "Core/Records/MessageCodes.h"
#include "UnoLogic.h"

#include <algorithm>

namespace gamelogic {

int LogicPlyerBot::MoveByState() {
    using Todo = MessageCodes::TodoEnum;
    if (myplayer.head.turn != myplayer.index) return 403;
    myplayer.SetCardsActivities(true);
    // A draw names no card, so values from an earlier move are cleared.
    if (myplayer.cardAccessCount == 0) {
        Color.reset();
        CardIndex.reset();
        return int(Todo::Uno_ActionTakeCardFromClient);
    }
    SetMoveValues();
    return int(Todo::Uno_ClientPlayCard);
}

void LogicPlyerBot::SetMoveValues() {
    const auto card = std::ranges::find_if(myplayer.cards, &LogicUnoCard::active);
    if (card == myplayer.cards.end()) return;
    CardIndex = (*card)->index;
    if ((*card)->IsWild()) Color = int(BotPickColor());
}

LogicUnoModes::CardColor LogicPlyerBot::BotPickColor() {
    const auto coloured =
        std::ranges::find_if(myplayer.cards, [](const auto* card) { return card->color != CardColor::All; });
    // With nothing but wild cards in hand, one of the four colours is drawn at random.
    return coloured != myplayer.cards.end() ? (*coloured)->color
                                            : CardColor(myplayer.head.random.range(0, int(CardColor::All)));
}

} // namespace gamelogic
