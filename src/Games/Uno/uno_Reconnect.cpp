/*
 * Compares each seat's cards with the server's list and changes only what differs. Surplus cards
 * go to the table's storage first, then missing ones are fetched from wherever they lie. The
 * manager runs it online in SetTurn, before the new turn begins.
 */
#include "Games/Uno/uno_Reconnect.h"

#include "Games/Uno/Cards/uno_factory.h"
#include "Games/Uno/Cards/uno_table.h"
#include "Games/Uno/uno_manager.h"
#include "Games/Uno/uno_network.h"
#include "Games/Uno/uno_player.h"
#include "Logging/VelkLog.h"

void uno_Reconnect::UpdatePlayersCards(const QList<QList<int>>& PlayersCard) {
    const uno_manager& head = *uno_manager::head;
    for (int seat = 0; seat < PlayersCard.size() && head.isSeat(seat); ++seat)
        UpdatePlayer(*head.players[size_t(seat)], PlayersCard[seat]);
}

// If the seat shows 3 and 8 and the server says 3 and 12, card 8 goes to storage and card 12 comes
// in.
void uno_Reconnect::UpdatePlayer(uno_player& player, const QList<int>& cards) {
    const uno_manager& head = *uno_manager::head;
    uno_table& table = *head.table;
    bool isMended = false;
    // GetCardsIndex returns a list of its own, so the loop holds even if the seat's cards change
    // meanwhile.
    for (const int number : player.GetCardsIndex()) {
        uno_card* card = head.CardAt(number);
        // The card just played may still be on its way
        if (cards.contains(number) || card == table.Top() || number == head.network->CardIndex) continue;
        table.TakeOut(*card);
        head.factory->Store(*card);
        table.tableStorageCards.push_back(card);
        isMended = true;
    }
    for (const int number : cards) {
        uno_card* card = head.CardAt(number);
        if (!card || card->myPlayer == &player || card == table.Top()) continue;
        // Own expects a card that no seat and no pile has, so TakeOut comes first, even for a card
        // at another seat.
        table.TakeOut(*card);
        player.Own(*card);
        isMended = true;
    }
    if (!isMended) return;
    // How many, never which: logs are read by others
    VelkLog::Log(QStringLiteral("Seat %1 has %2 cards by the server").arg(player.index).arg(cards.size()));
    player.ShowHand();
}
