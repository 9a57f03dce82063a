#include "GameLogic/Shelem/ShelemBot.h"

#include "GameLogic/Shelem/ShelemLogic.h"

namespace gamelogic {

QList<quint8> ShelemBot::OnTimerEnd(int turn) const {
    if (turn != _myPlayer.id) return {};
    switch (_logic.gameState) {
    case ShelemLogic::State::Bidding:
        return {_myPlayer.id, 0};
    case ShelemLogic::State::RemoveExtraCards:
        return {_myPlayer.id};
    case ShelemLogic::State::DeclaringHokm:
    case ShelemLogic::State::PlayingCard:
        return EndTimer_PlayCard();
    default:
        return {};
    }
}

QList<quint8> ShelemBot::EndTimer_PlayCard() const {
    const bool declares = _logic.table.Hokme == ShelemCard::CardType::None;
    for (const ShelemCard* card : _myPlayer.cards) {
        if (!card->IsActive) continue;
        if (!declares) return {_myPlayer.id, card->id};
        if (ShelemCard::isSuit(card->type)) return {_myPlayer.id, card->id, quint8(card->type)};
    }
    return {};
}

} // namespace gamelogic
