#include "Games/Uno/Cards/uno_factory.h"

#include "Games/Uno/Cards/uno_card.h"
#include "Games/Uno/Cards/uno_table.h"
#include "Games/Uno/uno_manager.h"
#include "Logging/VelkLog.h"

void uno_factory::StartWithMore4User() {
    uno_manager& head = *uno_manager::head;
    if (!head.cards.empty()) return;
    VelkLog::Log(QStringLiteral("Create Cards"));
    head.cards = Create<uno_card>(uno_card::Modes::DeckSize, &uno_card::FaceOf);
    for (uno_card* card : head.cards)
        card->set(card->back, QStringLiteral("uno/back"));
    head.table->tableStorageCards = head.cards;
}
