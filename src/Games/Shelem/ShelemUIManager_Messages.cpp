// What the table does for each message of the server

#include "Games/Kit/Cards/CardDeck.h"
#include "Games/Shelem/Bidding/ShelemUIBidManager.h"
#include "Games/Shelem/Panels/ShelemScorePanel.h"
#include "Games/Shelem/Panels/ShelemUIFinishGame.h"
#include "Games/Shelem/Panels/ShelemUILoading.h"
#include "Games/Shelem/Panels/ShelemUIRemoveExtraCards.h"
#include "Games/Shelem/Panels/ShelemUISetHokme.h"
#include "Games/Shelem/ShelemNetwork.h"
#include "Games/Shelem/ShelemUIManager.h"
#include "Games/Shelem/ShelemUITable.h"

using gamelogic::ShelemCardIds;
using gamelogic::ShelemMatch;
using gamelogic::ShelemPlayerData;

void ShelemUIManager::TakeState(const ShelemAction& action, bool isKingKnown) {
    // Stays false until SetTurn, so the user cannot act while the message is still being shown.
    m_isOwnTurn = false;
    gameState = State(action.gameState);
    if (gameState != State::Team0Win && gameState != State::Team1Win) turn = action.turn;
    if (isKingKnown) king = action.king;
    // A message with 0 here keeps the known bid: 120 stays 120.
    if (action.topBidSelected) bidPanel->bid = action.topBidSelected;
    // The trump is taken over only while cards are played; in other phases the table keeps its
    // own.
    if (gameState == State::PlayingCard && action.hokme) table->hokme = *action.hokme;
    emit changed();
}

void ShelemUIManager::RefreshPlayers() {
    for (const ShelemPlayerData& data : network->playersDataBeforeAction)
        if (isSeat(data.id)) PlayerOn(data.id)->Refresh(data, gameState);
}

// Bidding

void ShelemUIManager::Action_SendFistBidderAndCards(int firstBidder) {
    loadingPanel->EndLoading(firstBidder);
    bidPanel->StartBidding();
}

// Gives each player the cards listed under his chair, then leaves the turn to a routine that waits
// for their flight.
void ShelemUIManager::BraodCastStartCards(const QList<ShelemCardIds>& data) {
    for (ShelemUIPlayer* player : players) {
        std::vector<ShelemUICard*> hand;
        for (const quint8 id : data.value(player->id))
            hand.push_back(cards[id]);
        player->AddCards(hand);
    }
    startRoutine(giveTurnAfterDeal());
}

host::Routine ShelemUIManager::giveTurnAfterDeal() {
    // Follows the timing of AddCards: with twelve cards the last one starts after 11 gaps. A hand
    // of another size would need another number.
    co_await host::seconds(ShelemUIPlayer::CardMoveTime + 11 * ShelemUIPlayer::WaitTimeBitweenCardsMove +
                           0.5);
    SetTurn();
}

void ShelemUIManager::Action_UpdateBidAndTurn(const ShelemAction& action) {
    RefreshPlayers();
    ShelemUIPlayer* actor = PlayerOn(action.actorId);
    // The pass is noted before the bid is shown, and both follow RefreshPlayers, whose data would
    // otherwise replace them.
    actor->set(actor->isPassedBid, action.IsActorPass);
    actor->ShowBid(action.actorBid);
    SetTurn();
}

// The king

void ShelemUIManager::Action_SetKingAndShowExtraCards(const ShelemAction&) {
    RefreshPlayers();
    ShowExtraCardToKing();
}

void ShelemUIManager::ShowExtraCardToKing() {
    // The score display also takes the bid and the king's team, so the players are refreshed
    // before this is called.
    UpdateScores();
    bidPanel->Hide();
    for (const quint8 id : network->extraCards) {
        table->extraCards.push_back(cards[id]);
        cards[id]->ChangeCardActivity(true);
    }
    for (ShelemUIPlayer* player : players)
        player->HideBid();
    // The turn starts before the extra cards move, so the king's time already runs while they are
    // shown.
    SetTurn();
    if (PlayerOn(king) == Owner())
        removeExtraCards->StartRemoveExtraCards(table->extraCards);
    else
        PlayerOn(king)->AddCards(table->extraCards);
}

// The match is a copy that lives in the routine across the pause. Its winner must be set, as it is
// read without a check.
host::Routine ShelemUIManager::Action_StartPlayingCardFromKing(ShelemMatch extraMatches) {
    std::vector<ShelemUICard*> discards;
    for (const quint8 id : extraMatches.cardsPlayed)
        discards.push_back(cards[id]);
    // RefreshCards swaps the user's choice for the server's where they differ, and its answer
    // decides whether a pause is needed.
    const bool hasChanged = removeExtraCards->RefreshCards(discards);
    RefreshPlayers();
    if (hasChanged) co_await host::seconds(1);
    PlayerOn(*extraMatches.winnerPlayerId)->SortCards();
    table->SetMatchWinner(extraMatches, [this] { SetTurn(); });
}

// Tricks

void ShelemUIManager::Action_PlayCard(const ShelemAction& action) {
    RefreshPlayers();
    // Without a match in the message an empty one is used, which has no winner and so leads to the
    // shorter branch.
    const ShelemMatch match = action.tableMatch.value_or(ShelemMatch());
    table->RefreshTable(match);
    if (match.winnerPlayerId)
        table->startRoutine(table->SitCardOnTable(
            cards[action.cardId], 1, [this, match] { table->SetMatchWinner(match, [this] { SetTurn(); }); }));
    else
        table->startRoutine(table->SitCardOnTable(cards[action.cardId], 0.5, [this] { SetTurn(); }));
    // Called after every card, though RefreshHokme does something only when the trump is new to
    // it.
    setHokme->RefreshHokme(table->hokme);
}

void ShelemUIManager::Action_PlayCardAndResetAndStartBidding(const ShelemAction& action) {
    // The callback keeps its own copy of the action, as the card arrives after this call has
    // ended. The match must be present here.
    table->startRoutine(table->SitCardOnTable(cards[action.cardId], 1, [this, action] {
        // The next turn comes with the next cards
        table->SetMatchWinner(*action.tableMatch);
        startRoutine(ShowScorePanelBeforeBidding(action));
    }));
}

// One second for the last trick, four for the scores, then the next deal. The action is a copy
// because the routine outlives its caller.
host::Routine ShelemUIManager::ShowScorePanelBeforeBidding(ShelemAction action) {
    co_await host::seconds(1);
    PlaySound(finishRoundSound);
    for (ShelemUIPlayer* player : players)
        player->EndTurn();
    // Clears cards, bids, trump and discards while the old round is over and the new cards are not
    // yet dealt.
    ResetRound();
    scorePanel->CreateRoundScore(action.reoundScores);
    scorePanel->Show(false);
    co_await host::seconds(4);
    scorePanel->Hide();
    // Reads the cards that the network stored from the message that ended the round.
    BraodCastStartCards(network->playersCards);
    bidPanel->StartBidding();
}

void ShelemUIManager::ResetRound() {
    for (ShelemUICard* card : cards) {
        creator->Store(*card);
        card->ResetActivity();
        // A card in storage belongs to nobody; AddCards gives it out again.
        card->player = nullptr;
        card->position = ShelemUICard::Position::InStorage;
    }
    for (ShelemUIPlayer* player : players)
        player->ResetRound();
    bidPanel->ResetRound();
    table->ResetRound();
    setHokme->ResetRound();
    removeExtraCards->ResetRound();
}

void ShelemUIManager::Action_PlayCardAndFinishGame(const ShelemAction& action) {
    table->startRoutine(table->SitCardOnTable(cards[action.cardId], 1, [this, action] {
        // The last trick is collected without a callback for the turn, because the game ends here.
        table->SetMatchWinner(*action.tableMatch);
        finishGamePanel->ShowFhinishGame(gameState);
    }));
}
