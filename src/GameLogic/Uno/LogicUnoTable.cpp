/*
 * Moves cards between hands, table and storage and keeps what the next card has to match: colour,
 * value and owed draws. A played card is checked, placed and then put to effect, which passes the
 * turn, except that a wild card holds it until ChangeTableColor() is called. A seat that draws
 * takes what is owed and passes the turn as well.
 */
#include "LogicUnoTable.h"

#include "UnoLogic.h"

#include <algorithm>

namespace gamelogic {

bool LogicUnoTable::IsPlayable(const LogicUnoCard& card, bool IsPlayerMove) const {
    if (ChangeColorPanel || !card.active) return false;
    return !IsPlayerMove || (card.myPlayer && card.myPlayer->index == head.turn);
}

bool LogicUnoTable::SendCardOnTable(int cardindex, bool IsPlayerMove) {
    if (!LogicUnoModes::IsCard(cardindex)) return false;
    LogicUnoCard& card = *head.cards[cardindex];
    // Laying a card again that is already on the table succeeds without repeating its effect.
    if (!IsPlayerMove && std::ranges::find(tableCards, &card) != tableCards.end()) return true;

    const bool isAccepted = IsPlayable(card, IsPlayerMove);
    if (isAccepted) {
        Place(card);
        // A plain card that no player laid goes through UseCardAbility(), which does nothing for
        // `none`, so the turn stays where it is.
        if (!IsPlayerMove || card.ability != CardAbility::none)
            UseCardAbility(card.ability);
        else
            head.SetTurn(-1, 1);
    }
    if (tableStorageCards.empty()) BorZadan();
    return isAccepted;
}

void LogicUnoTable::Place(LogicUnoCard& card) {
    std::erase(tableStorageCards, &card); // where the start card comes from
    tableCards.push_back(&card);
    tableValue = card.value;
    tableColor = card.color;
    // The owner is needed to empty the hand and to record who finished, so it is cleared last.
    if (LogicUnoPlayer* player = card.myPlayer) {
        player->RemoveCard(&card);
        if (player->cards.empty()) head.FinishGame = player->index;
        card.myPlayer = nullptr;
    }
}

void LogicUnoTable::UseCardAbility(CardAbility ability) {
    switch (ability) {
    case CardAbility::none:
        break;
    case CardAbility::ReturnTurn:
        TurnZarib = -TurnZarib;
        head.SetTurn(-1, 1);
        break;
    case CardAbility::DeletNextTurn:
        head.SetTurn(-1, 2);
        break;
    case CardAbility::Take2Card:
        // Owed draws add up along a chain: two cards of 2 and then one of 4 make 8.
        tableTakeCardValue += 2;
        head.SetTurn(-1, 1);
        break;
    case CardAbility::Take4CardAndChangeColor:
        tableTakeCardValue += 4;
        [[fallthrough]];
    case CardAbility::ChangeColor:
        // While this is set, IsPlayable() and PlayerTakeCard() refuse, so the game waits for a
        // colour.
        ChangeColorPanel = true;
        break; // the turn waits for the colour
    }
}

int LogicUnoTable::ChangeTableColor(CardColor new_tableColor) {
    if (!ChangeColorPanel || !LogicUnoModes::IsColor(int(new_tableColor))) return -1;
    tableColor = new_tableColor;
    ChangeColorPanel = false;
    head.SetTurn(-1, 1);
    return int(new_tableColor);
}

QList<int> LogicUnoTable::PlayerTakeCard(int PlayerIndex) {
    if (ChangeColorPanel || PlayerIndex != head.turn) return {};
    LogicUnoPlayer& player = *head.players[PlayerIndex];
    if (player.IsPlayerTakeCard) return {};
    player.IsPlayerTakeCard = true;
    if (tableStorageCards.empty()) BorZadan();

    QList<int> drawn;
    // Nothing owed still means one card, and the storage is the upper limit: 6 owed with 4 left
    // gives 4.
    const int count = std::min(std::max(tableTakeCardValue, 1), static_cast<int>(tableStorageCards.size()));
    while (drawn.size() < count) {
        LogicUnoCard* card = head.DrawCard();
        player.AddCard(card);
        drawn.append(card->index);
    }
    // Cleared before the turn passes, because a seat's playable cards depend on what is owed.
    tableTakeCardValue = 0;
    head.SetTurn(-1, 1);
    return drawn;
}

// Refills the storage with the table's cards except the top one, which still has to be matched: of
// five cards, four go back. With fewer than two there is nothing to move, and the storage may stay
// empty.
void LogicUnoTable::BorZadan() {
    if (tableCards.size() < 2) return;
    const auto top = tableCards.end() - 1;
    std::for_each(tableCards.begin(), top, [](LogicUnoCard* card) { card->CardActive(false); });
    tableStorageCards.insert(tableStorageCards.end(), tableCards.begin(), top);
    tableCards.erase(tableCards.begin(), top);
}

} // namespace gamelogic
