/*
 * Holds what lies in the middle and turns score news into the end of a round. addScoretxt() stores
 * the rounds as the lower seat sees them and, offline, asks the rules model whether the round is
 * over; if so, endRound() credits the king, clears the cards and opens the next choice of trump.
 * The lifted card isn't stored here but read from the hand of the lower seat.
 */
#include "Games/Hokm/HokmeTable.h"

#include "GameLogic/Hokm/HokmeLogic.h"
#include "Games/Hokm/HokmeManager.h"
#include "Games/Hokm/HokmePlayer.h"
#include "Games/Hokm/Panels/HokmeResetRoundPanel.h"
#include "Games/Hokm/Panels/HokmeTurnPanel.h"
#include "Games/Hokm/Panels/HokmeWaittingForPickHokme.h"
#include "Games/Kit/Cards/CardHand.h"
#include "Games/Kit/Cards/CardTrick.h"

using hokm::manager;

void HokmeTable::onCreated() { trick = object()->component<CardTrick>(); }

PassoreCard* HokmeTable::SelectedCard() const {
    return static_cast<PassoreCard*>(manager().PlayerList[0]->hand->lifted());
}

void HokmeTable::CancelCardMove() {
    set(cardplace, false);
    manager().PlayerList[0]->hand->Lift(nullptr);
}

void HokmeTable::Click() {
    if (PassoreCard* card = SelectedCard()) card->OnClick();
}

void HokmeTable::addScoretxt(int team1, int team2) {
    // The counts come by chair but are kept as own and other. From chair 3, the scores 2 and 5
    // become 5 own and 2 other.
    if (manager().PlayerList[0]->index % 2 == 1) std::swap(team1, team2);
    team_1_round = team1;
    team_2_round = team2;
    CheckToWinRound();
    if (manager().isOnline()) return;
    const gamelogic::HokmeLogic& server = *manager().server;
    // A model without a trump, in a game that isn't finished, means that the round is over. Saras
    // and Naras have no trump suit either, hence the last condition.
    if (!server.FinishGame && server.Hokme == PassoreCard::CardMode::none && !server.SarasOrNaras) endRound();
}

void HokmeTable::endRound() {
    HokmeWaittingForPickHokme& waiting = *manager().hokmewaittingforpickhokme;
    waiting.CreditKing(manager().server->KingPlayer);
    waiting.OnHokme();
    // Reads the rounds that addScoretxt() has just stored, so it must come after them.
    manager().Reset_panel->GetScores();
    manager().UselessCard.clear();
    manager().RestartCards();
    manager().RestartKingIcon();
    manager().PlaySound(manager().Hokm_End_Round);
    manager().turn_panel->NextMatchKing(false);
}

void HokmeTable::CheckUseLessCardsOnTable(const QList<int>& tableCards) {
    // A copy, because cards are removed while the loop runs.
    const std::vector<GameCard*> shown = trick->cards();
    for (GameCard* card : shown)
        if (!tableCards.contains(card->number)) manager().removeuesedcards({static_cast<PassoreCard*>(card)});
}

host::Routine HokmeTable::setwinner() {
    co_await host::seconds(0.8);
    TableMode = manager().server->table.tablemode;
}
