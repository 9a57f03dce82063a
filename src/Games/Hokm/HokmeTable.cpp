#include "Games/Hokm/HokmeTable.h"

#include "GameLogic/Hokm/HokmeLogic.h"
#include "Games/Hokm/HokmeManager.h"
#include "Games/Hokm/HokmePlayer.h"
#include "Games/Hokm/Panels/HokmeResetRoundPanel.h"
#include "Games/Hokm/Panels/HokmeTurnPanel.h"
#include "Games/Hokm/Panels/HokmeWaittingForPickHokme.h"
#include "Games/Kit/Cards/CardHand.h"
#include "Games/Kit/Cards/CardTrick.h"

using hokm::table;

void HokmeTable::onCreated() { trick = object()->component<CardTrick>(); }

PassoreCard* HokmeTable::SelectedCard() const {
    return static_cast<PassoreCard*>(table().PlayerList[0]->hand->lifted());
}

void HokmeTable::CancelCardMove() {
    set(cardplace, false);
    table().PlayerList[0]->hand->Lift(nullptr);
}

void HokmeTable::Click() {
    if (PassoreCard* card = SelectedCard()) card->OnClick();
}

void HokmeTable::addScoretxt(int team1, int team2) {
    if (table().PlayerList[0]->index % 2 == 1) std::swap(team1, team2);
    team_1_round = team1;
    team_2_round = team2;
    CheckToWinRound();
    if (table().isOnline()) return;
    const gamelogic::HokmeLogic& server = *table().server;
    if (!server.FinishGame && server.Hokme == PassoreCard::CardMode::none && !server.SarasOrNaras) endRound();
}

void HokmeTable::endRound() {
    HokmeWaittingForPickHokme& waiting = *table().hokmewaittingforpickhokme;
    waiting.CreditKing(table().server->KingPlayer);
    waiting.OnHokme();
    table().Reset_panel->GetScores();
    table().UselessCard.clear();
    table().RestartCards();
    table().RestartKingIcon();
    table().PlaySound(table().Hokm_End_Round);
    table().turn_panel->NextMatchKing(false);
}

void HokmeTable::CheckUseLessCardsOnTable(const QList<int>& tableCards) {
    const std::vector<GameCard*> shown = trick->cards();
    for (GameCard* card : shown)
        if (!tableCards.contains(card->number)) table().removeuesedcards({static_cast<PassoreCard*>(card)});
}

host::Routine HokmeTable::setwinner() {
    co_await host::seconds(0.8);
    TableMode = table().server->table.tablemode;
}
