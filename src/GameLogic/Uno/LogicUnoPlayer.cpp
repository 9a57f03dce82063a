/*
 * Keeps a seat's hand and marks which of its cards fit the table's colour, value and owed draws.
 * The marks hold for the table as it was, so they have to be renewed when it changes.
 */
#include "LogicUnoPlayer.h"

#include "LogicPlyerBot.h"
#include "UnoLogic.h"

namespace gamelogic {

LogicUnoPlayer::LogicUnoPlayer(UnoLogic& head, int index)
    : head(head), bot(std::make_unique<LogicPlyerBot>(*this)), index(index) {}

LogicUnoPlayer::~LogicUnoPlayer() = default;

void LogicUnoPlayer::AddCard(LogicUnoCard* card) {
    card->myPlayer = this;
    cards.push_back(card);
}

// Leaves the card's `myPlayer` as it is; LogicUnoTable::Place() clears it after use.
void LogicUnoPlayer::RemoveCard(LogicUnoCard* card) { std::erase(cards, card); }

void LogicUnoPlayer::SetCardsActivities(bool active) {
    cardAccessCount = 0;
    for (auto* card : cards)
        card->CardActive(false);
    if (!active) return;
    const LogicUnoTable& table = *head.table;
    accessCards.clear();
    for (auto* card : cards)
        if (LogicUnoModes::Follows(card->color, card->value, table.tableColor, table.tableValue,
                                   table.tableTakeCardValue)) {
            card->CardActive(true);
            accessCards.push_back(card);
        }
    cardAccessCount = static_cast<int>(accessCards.size());
}

void LogicUnoPlayer::StartTurn() {
    // Gives the seat its one draw for the new turn.
    IsPlayerTakeCard = false;
    SetCardsActivities(true);
}

} // namespace gamelogic
