/*
 * Runs the table: gathers the seats and parts, deals, shows movements and passes the turn.
 * Movements go through Present, which keeps one routine and one follow-up at a time; Settle cuts a
 * movement short and runs its follow-up at once. A deal ends in SetTurn, which takes the turn from
 * the network online and from the rules model offline.
 */
#include "Games/Uno/uno_manager.h"

#include "GameLogic/Uno/UnoLogic.h"
#include "Games/Kit/Table.h"
#include "Games/Uno/Cards/uno_factory.h"
#include "Games/Uno/Cards/uno_table.h"
#include "Games/Uno/Panels/uno_startturn.h"
#include "Games/Uno/Panels/uno_victory.h"
#include "Games/Uno/uno_network.h"
#include "Games/Uno/uno_player.h"
#include "Logging/VelkLog.h"

#include <algorithm>

host::Ref<uno_manager> uno_manager::head;

uno_manager::uno_manager(QObject* parent) : TurnTable(parent) {}

uno_manager::~uno_manager() = default;

// Setting up

void uno_manager::onCreated() {
    head = this;
    loadSounds();
    players = object()->componentsInChildren<uno_player>(true);
    if (!take(network, startturn, factory, table, victory)) return giveUp();
    if (!setUp(uno_card::Modes::MaximumPlayers)) return;
    for (uno_player* player : players)
        player->set(player->index, seatAt(player->place));
    SetPlayerNumbers();
    // TurnedPlayer uses the seat as a position in this list, so it is sorted once the places
    // without a seat are gone.
    std::ranges::sort(players, {}, &uno_player::index);
    if (!isOnline()) server = std::make_unique<gamelogic::UnoLogic>(seatCount(), random);
}

void uno_manager::SetPlayerNumbers() {
    std::erase_if(players, [this](const uno_player* player) { return !isSeat(player->index); });
}

void uno_manager::loadSounds() {
    const std::pair<host::AudioClipPtr&, const char*> clips[] = {
        {SoundCard_0, "games/Card"}, {SoundRotateCard, "games/Reverse"},  {SoundBanCard, "games/Skip"},
        {SoundUno, "games/Uno"},     {SoundTake2Card, "games/DrawCards"},
    };
    for (const auto& [clip, name] : clips)
        clip = TableSounds::clip(QLatin1String(name));
}

uno_player* uno_manager::PlayerAt(int seat) const {
    const int seats = int(players.size());
    // A remainder keeps its sign in C++, so seats is added before the second one: with four seats,
    // -1 gives 3 and 5 gives 1.
    return seats ? players[size_t((seat % seats + seats) % seats)] : nullptr;
}

uno_card* uno_manager::CardAt(int number) const {
    return number >= 0 && number < int(cards.size()) ? cards[size_t(number)] : nullptr;
}

int uno_manager::FinishGame() const { return isOnline() ? network->FinishGame : server->FinishGame; }

// Movements

void uno_manager::Present(host::Routine show, std::function<void()> then) {
    // Whatever is pending has to finish before m_then is overwritten, or its follow-up would be
    // lost.
    Settle();
    m_then = std::move(then);
    m_show = startRoutine(run(std::move(show)));
}

host::Routine uno_manager::run(host::Routine show) {
    co_await std::move(show);
    finish();
}

void uno_manager::finish() {
    // m_then is emptied before the call because the follow-up may call Present, whose Settle would
    // otherwise run the same follow-up again.
    if (const auto then = std::exchange(m_then, {})) then();
}

void uno_manager::Settle() {
    // After the server's start message this can go from the opening pause through the deal to
    // SetTurn in one call.
    while (m_then) { // one may bring the next
        m_show.stop();
        finish();
    }
}

// The game

int uno_manager::firstSeat() const { return server->turn; }

void uno_manager::begin(int) {
    if (isOnline()) return network->SendReadyToServer();
    ShowGame();
    GiveCards(7);
}

void uno_manager::GiveCards(int nubmer) {
    factory->StartWithMore4User();
    table->Collect();
    QList<QList<int>> hands;
    int start = -1;
    // Online the number asked for plays no part: hands and start card are those of the last
    // message.
    if (isOnline()) {
        hands = network->PlayersCard;
        start = network->TableCard;
    } else {
        // The list is cut seat by seat: with seven cards each, seat 2 gets entries 14 to 20. The
        // last entry is the table's card.
        const QList<int> dealt = server->GiveStartCards(nubmer);
        for (int seat = 0; seat < seatCount(); ++seat)
            hands.append(dealt.mid(qsizetype(seat) * nubmer, nubmer));
        start = dealt.last();
    }
    // A seat missing from hands gets an empty list, and a number listed twice stays with the first
    // seat that took it, since myPlayer is set by then.
    for (uno_player* player : players)
        for (const int number : hands.value(player->index))
            if (uno_card* card = CardAt(number); card && !card->myPlayer) {
                table->TakeOut(*card);
                player->Own(*card);
            }
    Table::logEvent(isOnline() ? ":Game:Online:Start" : ":Game:Offline:Start");
    VelkLog::Log(QStringLiteral("GoNextPlayer"));
    uno_card* startCard = CardAt(start);
    // From here on the network's play and draw move cards instead of asking for the whole state.
    UpdateClientData = true;
    Present(MoveStartCards(startCard), [this, startCard] {
        for (uno_player* player : players)
            player->ShowHand();
        if (startCard) table->SendCardOnTable(startCard, false);
        SetTurn();
    });
}

host::Routine uno_manager::MoveStartCards(uno_card* start) {
    if (start) startRoutine(table->Fetch(*start));
    uno_player& own = *PlayerAt(seatAt(0));
    // The loop runs over a copy, which stays valid if the row changes during the waits.
    for (GameCard* card : std::vector(own.hand->cards())) {
        PlaySound(SoundCard_0);
        own.hand->Send(card, 0.5, host::Ease::InOutBack);
        co_await host::seconds(0.05);
    }
    // For seven cards this is 0.35 + 0.5 = 0.85 seconds, so the last card sent has time to arrive
    // before the row is sorted.
    co_await host::seconds(0.05 * double(own.cards.size()) + 0.5);
    own.ShowHand();
    co_await host::seconds(0.3);
}

void uno_manager::SetTurn() {
    if (FinishGame() != -1) return;
    table->TakeCardAmimationActivity(false);
    // TurnedPlayer goes by Turn, so the old seat must end its turn before Turn changes.
    if (uno_player* player = TurnedPlayer()) player->StartTurn(false);
    set(Turn, isOnline() ? network->Turn : server->GetTurn());
    if (isOnline()) {
        // The hands are mended before StartTurn works out which of their cards can be played.
        network->reconnect.UpdatePlayersCards(network->PlayersCard);
        startClock();
    }
    if (uno_player* player = TurnedPlayer()) player->StartTurn(true);
}

void uno_manager::ChangePlayersCardsToTablePosition() {
    for (const uno_player* player : players)
        for (uno_card* card : player->accessCards)
            card->PlaceAt({.middle = factory->place, .size = factory->size});
}
