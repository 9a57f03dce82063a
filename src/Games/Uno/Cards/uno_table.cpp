#include "Games/Uno/Cards/uno_table.h"

#include "GameLogic/Uno/UnoLogic.h"
#include "Games/Uno/Cards/uno_factory.h"
#include "Games/Uno/Panels/uno_victory.h"
#include "Games/Uno/uno_manager.h"
#include "Games/Uno/uno_network.h"
#include "Games/Uno/uno_player.h"
#include "Logging/VelkLog.h"

#include <algorithm>

using CardAbility = gamelogic::LogicUnoModes::CardAbility;

using uno::manager;

// The played pile

CardPose uno_table::placeOf(const uno_card& card) const {
    return {.middle = card.FromItem(object(), CardPlace), .size = cardSize, .height = int(tableCards.size())};
}

host::Routine uno_table::Fetch(uno_card& card) {
    manager().PlaySound(manager().SoundCard_0);
    card.CardActive(false);
    if (card.myPlayer) card.myPlayer->LetGo(card);
    card.set(card.faceUp, true);
    card.object()->setActive(true);
    card.FlyTo(placeOf(card), 0.5, host::Ease::OutExpo);
    co_await host::seconds(0.5);
}

void uno_table::TakeOut(uno_card& card) {
    std::erase(tableCards, &card);
    std::erase(tableStorageCards, &card);
    if (card.myPlayer) card.myPlayer->RemoveCard(&card);
}

void uno_table::lay(uno_card& card) {
    static constexpr int Seen = 3;
    static constexpr double angles[] = {-7, 5, -4, 7, -2, 4};
    TakeOut(card);
    if (uno_card* covered = Top()) {
        covered->ShowColorIcon(-1);
        host::tween::rotate(covered->object(), angles[tableCards.size() % std::size(angles)], 0.2);
    }
    if (tableCards.size() >= Seen) tableCards[tableCards.size() - Seen]->object()->setActive(false);
    card.set(card.faceUp, true);
    card.object()->setActive(true);
    card.PlaceAt(placeOf(card));
    tableCards.push_back(&card);
    tableValue = card.value();
    tableColor = card.color();
    emit changed();
}

bool uno_table::SendCardOnTable(uno_card* card, bool IsPlayerMove) {
    if (manager().isOnline()) {
        lay(*card);
        tableTakeCardValue = manager().network->TableTakeCardValue;
    } else {
        gamelogic::LogicUnoTable& rules = *manager().server->table;
        if (!rules.SendCardOnTable(card->number, IsPlayerMove)) {
            VelkLog::Log(QStringLiteral("Card was not Active in Server"));
            if (card->myPlayer) card->myPlayer->TakeBack(*card);
            return false;
        }
        lay(*card);
        tableTakeCardValue = rules.tableTakeCardValue;
        TurnZarib = rules.TurnZarib;
    }
    if (tableStorageCards.size() <= 1) BorZadan();

    if (manager().FinishGame() != -1)
        manager().victory->ShowVictoryPanel();
    else if (!IsPlayerMove) // the start card: its seat's turn begins after the deal
        ShowColor(manager().isOnline() ? manager().network->SelectedTableColor.value_or(-1) : -1);
    else if (card->ability() != CardAbility::none)
        UseCardAbility(card->ability());
    else
        manager().SetTurn();
    return true;
}

void uno_table::UseCardAbility(CardAbility ability) {
    const bool isOnline = manager().isOnline();
    uno_player* player = manager().TurnedPlayer();
    if (isOnline) ShowColor(manager().network->SelectedTableColor.value_or(-1));
    switch (ability) {
    case CardAbility::none:
        return;
    case CardAbility::ReturnTurn:
        manager().PlaySound(manager().SoundRotateCard);
        turnRound();
        if (player) player->SetEffect(QStringLiteral("reverse"));
        break;
    case CardAbility::DeletNextTurn:
        manager().PlaySound(manager().SoundBanCard);
        if (uno_player* skipped = manager().PlayerAt(manager().Turn + TurnZarib))
            skipped->SetEffect(QStringLiteral("skip"), host::Ease::OutBounce);
        break;
    case CardAbility::Take4CardAndChangeColor:
    case CardAbility::Take2Card:
        manager().PlaySound(manager().SoundTake2Card);
        break;
    case CardAbility::ChangeColor:
        break;
    }
    if (!isOnline && Modes::IsWild(ability)) { // the turn waits for the colour; bots choose by themselves
        if (player && player->isOwn()) AskForColor(Top());
        return;
    }
    manager().SetTurn();
}

void uno_table::turnRound() {
    host::tween::value(this, m_way, TurnZarib, 0.4, [this](double way) { set(m_way, way); });
}

void uno_table::SetWay(int zarib) {
    TurnZarib = zarib < 0 ? -1 : 1;
    set(m_way, TurnZarib);
}

// Colours

void uno_table::ShowColor(int color) {
    if (!Modes::IsColor(color)) return;
    if (Top()) Top()->ShowColorIcon(color);
    set(tableColor, Modes::CardColor(color));
}

void uno_table::AskForColor(const uno_card* card) {
    if (manager().isOnline()) manager().network->SelectedCardIndex = card->number;
    set(m_askingFace, card->face);
}

void uno_table::ChangeTableColor(const QString& color) {
    const int chosen = color.size() == 1 ? int(QStringLiteral("YBRG").indexOf(color)) : -1;
    VelkLog::Log(QString::number(chosen));
    if (chosen == -1 || m_askingFace.isEmpty()) return;
    if (manager().isOnline()) {
        CloseColorPanel();
        manager().network->SendMoveCard(manager().network->SelectedCardIndex, chosen);
    } else if (manager().server->table->ChangeTableColor(Modes::CardColor(chosen)) != -1) {
        CloseColorPanel();
        ShowColor(chosen);
        manager().SetTurn();
    }
}

// The draw pile

void uno_table::PlayerTakeCard(int index) {
    if (manager().isOnline()) return manager().network->TakeCordOnTheTableRequest();
    if (index != manager().Turn || manager().isBusy() || manager().FinishGame() != -1) return;
    const QList<int> drawn = manager().server->table->PlayerTakeCard(index);
    if (!drawn.isEmpty())
        SenCard_FromStorageToPlayer(drawn);
    else if (manager().server->turn != index) // nothing is left to be drawn
        manager().SetTurn();
}

void uno_table::SenCard_FromStorageToPlayer(const QList<int>& cardsindexes) {
    uno_player* player = manager().TurnedPlayer();
    if (!player) return;
    TakeCardAmimationActivity(false);
    if (tableStorageCards.empty()) BorZadan();
    std::vector<uno_card*> drawn;
    for (const int index : cardsindexes) {
        uno_card* card = manager().CardAt(index);
        if (!card || card == Top() || card->myPlayer == player) continue;
        TakeOut(*card);
        player->Own(*card);
        drawn.push_back(card);
    }
    emit changed();
    VelkLog::Log(QStringLiteral("Player%1 Take : %2").arg(player->index).arg(drawn.size()));
    tableTakeCardValue = int(drawn.size());
    manager().Present(player->Receive(drawn), [this, player] {
        player->ShowHand();
        tableTakeCardValue = 0;
        manager().SetTurn();
    });
}

void uno_table::BorZadan() {
    while (tableCards.size() > 1) {
        uno_card* card = tableCards.front();
        tableCards.erase(tableCards.begin());
        card->ShowColorIcon(-1);
        manager().factory->Store(*card);
        tableStorageCards.push_back(card);
    }
    if (uno_card* left = Top()) left->object()->setZ(0); // the next ones lie on it
    emit changed();
}

void uno_table::Collect() {
    for (uno_card* card : manager().cards) {
        TakeOut(*card);
        card->ShowColorIcon(-1);
        manager().factory->Store(*card);
    }
    tableStorageCards = manager().cards;
    emit changed();
}
