/*
 * Drives a game of Spades by following the phase and turn index of the rules model in `server`.
 * StartGame creates the model and deals, and the bidding follows. After that SetTurnOnTable and
 * MovePlayerNext alternate, card by card, until a trick is full. TakeFullTrick then goes on with
 * the round, ends the game or deals again. Cards, seats and panels reach this manager through
 * `_head`.
 */
#include "Games/Spades/SpadesManager.h"

#include "Games/Spades/SpadesCommitment.h"
#include "Games/Spades/SpadesPlayers.h"
#include "Games/Spades/SpadesTable.h"

using gamelogic::SpadesLogic;

host::Ref<SpadesManager> SpadesManager::_head;

void SpadesManager::onCreated() {
    // A newer table removes the older one before it takes over `_head`.
    if (SpadesManager* older = _head; older && older != this) older->remove();
    _head = this;
    if (!take(table, commitment)) return giveUp();
    if (!setUp<SpadesCard>()) return;
    for (TrickSeat* seat : seats) {
        SpadesBot& bot = bots[size_t(seat->index)];
        bot.player = static_cast<SpadesPlayers*>(seat);
        // Without power Play and PickHokme do nothing, but PlayOnce still works for the user when
        // time runs out.
        bot.Power = !seat->isOwn();
    }
}

SpadesPlayers& SpadesManager::Player(int seat) const {
    return static_cast<SpadesPlayers&>(*seats[size_t(seat)]);
}

void SpadesManager::StartGame(int starter) {
    server = std::make_unique<SpadesLogic>(starter, random);
    SetPlayersCard();
}

void SpadesManager::SetPlayersCard() {
    for (const auto& player : server->PlayerList) {
        std::vector<int> cards;
        for (const auto* card : player.Cards)
            cards.push_back(card->Cardindex);
        Player(player.index).Take(CardsOf(cards));
    }
    emit changed();
    commitment->NextPlayerCommitment();
}

void SpadesManager::NormalHokm(int mode) {
    if (!server || mode < 0 || mode > 3) return;
    server->NormalHokm(gamelogic::SpadesCardMode(mode));
    emit changed();
}

QString SpadesManager::trump() const {
    static constexpr const char* suits[] = {"spades", "diamonds", "clubs", "hearts"};
    return QLatin1String(suits[server ? int(server->gamehokme) : 0]);
}

void SpadesManager::SetTurnOnTable() {
    StopOthers(server->PlayerTurnIndex);
    Player(server->PlayerTurnIndex).move();
}

void SpadesManager::MovePlayerNext() {
    if (server->phase == SpadesLogic::Phase::TrickFull)
        TakeTrick(server->TrickWinner(), [this] { TakeFullTrick(); });
    else
        SetTurnOnTable();
}

void SpadesManager::TakeFullTrick() {
    // setwinner moves the phase on, so the checks below see the state after this trick.
    Player(server->setwinner()).AddTrick();
    if (server->phase == SpadesLogic::Phase::Playing) return SetTurnOnTable();

    table->UpdateScore();
    if (server->phase == SpadesLogic::Phase::GameOver) return table->ShowVictory();
    // The model must start its new round before SetPlayersCard reads the hands, and the seats must
    // forget their old bids before new ones are asked for.
    RestartCards();
    server->StartNewRound();
    for (TrickSeat* seat : seats)
        static_cast<SpadesPlayers*>(seat)->Restart();
    SetPlayersCard();
}
