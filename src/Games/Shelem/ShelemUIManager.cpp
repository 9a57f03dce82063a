/*
 * Sets up the Shelem table and plays out the server's messages on it. onCreated finds the parts,
 * seats the players and connects the taps; after that the network calls TakeState and one
 * operation for each message. TakeState takes the turn from the user, and SetTurn hands it out
 * again when the cards have been shown, so taps in between do nothing. Operations that have to
 * wait are routines, or pass the next step to the table as a callback. Between rounds the cards go
 * back to storage before they are dealt again.
 */
#include "Games/Shelem/ShelemUIManager.h"

#include "Core/Records/Room.h"
#include "Games/Kit/Cards/CardDeck.h"
#include "Games/Kit/Cards/CardHand.h"
#include "Games/Kit/Cards/CardTrick.h"
#include "Games/Shelem/Bidding/ShelemUIBidManager.h"
#include "Games/Shelem/Panels/ShelemScorePanel.h"
#include "Games/Shelem/Panels/ShelemUIFinishGame.h"
#include "Games/Shelem/Panels/ShelemUILoading.h"
#include "Games/Shelem/Panels/ShelemUIOwnerPanel.h"
#include "Games/Shelem/Panels/ShelemUIRemoveExtraCards.h"
#include "Games/Shelem/Panels/ShelemUISetHokme.h"
#include "Games/Shelem/Panels/ShelemUISetTurn.h"
#include "Games/Shelem/ShelemNetwork.h"
#include "Games/Shelem/ShelemUITable.h"
#include "Logging/VelkLog.h"

#include <algorithm>

using gamelogic::ShelemCardIds;
using gamelogic::ShelemMatch;
using gamelogic::ShelemPlayerData;

static constexpr int Chairs = 4;

host::Ref<ShelemUIManager> ShelemUIManager::Instance;

// Setting up the table

void ShelemUIManager::onCreated() {
    if (!host::claimSingleton(Instance, this)) return;
    loadSounds();
    // The order matters: seating needs the players found here and the chairs from takeSeats, and
    // listenToCards needs the user's hand and the panel for the extra cards.
    if (!findParts()) return giveUp();
    if (!takeSeats(1, Chairs)) return;
    SitPlayers();
    listenToCards();
    PlayMusic(backGroundSound);
    emit changed();
}

// Collects the parts from the scene and reports false as soon as one is missing, so later code can
// use the pointers without asking.
bool ShelemUIManager::findParts() {
    players = takeAll<ShelemUIPlayer>(&ShelemUIPlayer::place);
    // Each seat needs a hand, a child named Tricks and a place for the crown.
    for (ShelemUIPlayer* player : players) {
        player->hand = player->object()->componentInChildren<CardHand>(true);
        player->matchTarget = player->object()->child(QStringLiteral("Tricks"));
        if (!player->hand || !player->matchTarget || !player->crownPlace) return false;
    }
    if (!take(table)) return false;
    table->trick = table->object()->componentInChildren<CardTrick>(true);
    return table->trick && players.size() == Chairs &&
           take(network, loadingPanel, setTurnPanel, bidPanel, removeExtraCards, ownerPanel, setHokme,
                scorePanel, finishGamePanel, creator);
}

// The result has one entry for each of the four chairs. If two ready players name the same chair,
// the later one in the list stays.
std::vector<std::shared_ptr<Present>> ShelemUIManager::playersOf(const Room& room) const {
    std::vector<std::shared_ptr<Present>> seated(Chairs);
    for (const auto& present : room.Presents)
        if (present && present->IsReady == true && present->ChairNumber < Chairs)
            seated[*present->ChairNumber] = present;
    return seated;
}

void ShelemUIManager::SitPlayers() {
    // Others who read the shared room find only those who play
    erase_if(room()->Presents, [](const auto& present) { return !present || present->IsReady != true; });
    for (ShelemUIPlayer* player : players) {
        // The place is where a player sits on the screen, the id is the chair. Messages name
        // chairs, so PlayerOn converts back.
        player->id = seatAt(player->place);
        // Chairs 0 and 2 form team 0, chairs 1 and 3 team 1.
        player->team = player->id % 2;
        player->isOwner = player->place == 0;
        player->hand->own = player->isOwner;
    }
}

void ShelemUIManager::listenToCards() {
    CardHand* hand = Owner()->hand;
    // The hand parts only with more than five cards of which some cannot be played: 4 playable of
    // 12 parts it, 12 of 12 or 2 of 5 does not.
    hand->layout.mayPart = [](int playable, int held) { return held > 5 && playable < held; };
    hand->layout.partsAfterLast = false;
    // Cards can be tapped in the hand and among those laid aside, and both lead to OnClick, which
    // decides by position and state. The cast gives the list a single type.
    for (CardHand* touched : {hand, static_cast<CardHand*>(removeExtraCards)}) {
        touched->mayDrag = [](GameCard*) { return false; };
        connect(touched, &CardHand::tapped, this,
                [this](GameCard* card) { OnClick(static_cast<ShelemUICard*>(card)); });
    }
}

void ShelemUIManager::loadSounds() {
    // The pairs hold references, so assigning to `clip` below fills the members themselves.
    const std::pair<host::AudioClipPtr&, const char*> clips[] = {
        {backGroundSound, "music/Gameplay"},
        {showHokmeSound, "games/Trump"},
        {playCardSound, "games/Card"},
        {playHokmeCardSound, "games/Cut"},
        {collectingTableCardsSound, "games/Trick"},
        {finishRoundSound, "games/RoundEnd"},
        {winGameSound, "games/Won"},
        {loseGameSound, "games/Lost"},
    };
    for (const auto& [clip, name] : clips)
        clip = TableSounds::clip(QLatin1String(name));
}

ShelemUIPlayer* ShelemUIManager::King() const {
    // Goes by the flags of the players, not by the number in `king`, so it can be null while
    // `king` already holds a chair.
    const auto found = std::ranges::find(players, true, &ShelemUIPlayer::isKing);
    return found == players.end() ? nullptr : *found;
}

// The user

void ShelemUIManager::OnClick(ShelemUICard* card) {
    // A tap counts only on the user's turn, with no card in flight, on an active card, and while
    // no other card is waiting to be requested.
    if (!m_isOwnTurn || isCardMoving() || !card->IsActive || Owner()->selectectCardToRequest) return;
    // Asked before the state, because a card that lies aside can only go back; any other card is
    // laid aside or played, depending on the phase.
    if (card->position == ShelemUICard::Position::InKingsSixExtraCards)
        removeExtraCards->RemoveCard(card);
    else if (gameState == State::RemoveExtraCards)
        removeExtraCards->AddCard(card);
    else if (gameState == State::DeclaringHokm || gameState == State::PlayingCard)
        table->PlayClicked(card);
}

bool ShelemUIManager::waitsForCard() const {
    return m_isOwnTurn && !Owner()->selectectCardToRequest &&
           (gameState == State::DeclaringHokm || gameState == State::PlayingCard);
}

// Turns and scores

void ShelemUIManager::SetTurn() {
    VelkLog::Log(QStringLiteral("SetTurn : %1").arg(turn));
    // The others end their turns before the new one starts, so two seats never show a turn
    // together.
    for (ShelemUIPlayer* player : players)
        if (player->id != turn) player->EndTurn();
    // From here on taps count, if the chair is the user's.
    m_isOwnTurn = turn == Owner()->id;
    PlayerOn(turn)->StartTurn(gameState);
    emit changed();
}

void ShelemUIManager::UpdateScores() {
    // There may be no king yet; then the owner's team does not count as the king's.
    const ShelemUIPlayer* king = King();
    ownerPanel->UpdateScores(network->team0TotalScore, network->team1TotalScore, network->team0RoundScore,
                             network->team1RoundScore, Owner()->team, king && king->team == Owner()->team,
                             bidPanel->bid);
}

void ShelemUIManager::MoveCrown(QQuickItem* crownPlace) {
    // The crown is already here, so it need not fly again.
    if (crown->activeSelf() && crown->parentItem() == crownPlace) return;
    // It belongs to the seat from now on, wherever that goes and however large it is
    crown->setParentObject(crownPlace, true);
    crown->setActive(true);
    // The crown is now a child of its new place, so moving to {} brings it to that origin. It
    // flies and scales for one second, is pressed to 70/92, about 0.76 of its height, and springs
    // back: 1.4 seconds in all.
    host::tween::sequence(this)
        .append(host::tween::move(crown, {}, 1))
        .join(host::tween::scale(crown, 1, 1))
        .append(host::tween::scaleY(crown, 70. / 92, 0.2))
        .append(host::tween::scaleY(crown, 1, 0.2));
}

void ShelemUIManager::TakeState(const ShelemAction& action, bool isKingKnown) {
    m_isOwnTurn = false;
    gameState = State(action.gameState);
    // A finished game has no next player, so the last turn stays.
    if (gameState != State::Team0Win && gameState != State::Team1Win) turn = action.turn;
    if (isKingKnown) king = action.king;
    // 0 stands for no bid in this message and leaves the bid that was known.
    if (action.topBidSelected) bidPanel->set(bidPanel->bid, int(action.topBidSelected));
    if (gameState == State::PlayingCard && action.hokme) table->hokme = *action.hokme;
    emit changed();
}

void ShelemUIManager::RefreshPlayers() {
    // Entries whose id is not a seat are skipped, since PlayerOn would index `players` with them.
    for (const ShelemPlayerData& data : network->playersDataBeforeAction)
        if (isSeat(data.id)) PlayerOn(data.id)->Refresh(data, gameState);
}

// Bidding

void ShelemUIManager::Action_SendFistBidderAndCards(int firstBidder) {
    loadingPanel->EndLoading(firstBidder);
    bidPanel->StartBidding();
}

void ShelemUIManager::BraodCastStartCards(const QList<ShelemCardIds>& data) {
    for (ShelemUIPlayer* player : players) {
        std::vector<ShelemUICard*> hand;
        // The list is indexed by chair, and a chair beyond its end gives an empty hand. The ids
        // index `cards` directly, so they must be within it.
        for (const quint8 id : data.value(player->id))
            hand.push_back(cards[id]);
        player->AddCards(hand);
    }
    startRoutine(giveTurnAfterDeal());
}

host::Routine ShelemUIManager::giveTurnAfterDeal() {
    // Twelve cards start one after another, which makes 11 gaps; to these come the flight of the
    // last card and half a second of rest.
    co_await host::seconds(ShelemUIPlayer::CardMoveTime + 11 * ShelemUIPlayer::WaitTimeBitweenCardsMove +
                           0.5);
    SetTurn();
}

void ShelemUIManager::Action_UpdateBidAndTurn(const ShelemAction& action) {
    // The stored player data goes in first, so it cannot overwrite the bid shown after it.
    RefreshPlayers();
    ShelemUIPlayer* actor = PlayerOn(action.actorId);
    actor->PlayAction_Bid(action.actorBid, action.IsActorPass);
    SetTurn();
}

// The king

void ShelemUIManager::Action_SetKingAndShowExtraCards(const ShelemAction&) {
    RefreshPlayers();
    ShowExtraCardToKing();
}

void ShelemUIManager::ShowExtraCardToKing() {
    UpdateScores();
    bidPanel->Hide();
    for (const quint8 id : network->extraCards) {
        // The table keeps these cards too; both branches below hand on this same list.
        table->extraCards.push_back(cards[id]);
        cards[id]->ChangeCardActivity(true);
    }
    for (ShelemUIPlayer* player : players)
        player->HideBid();
    SetTurn();
    // If the user is king, the cards go to the panel where he chooses; a bot gets them straight
    // into its hand.
    if (PlayerOn(king) == Owner())
        removeExtraCards->StartRemoveExtraCards(table->extraCards);
    else
        PlayerOn(king)->AddCards(table->extraCards);
}

// Takes the match by value, because the routine pauses and its caller's object may be gone when it
// goes on.
host::Routine ShelemUIManager::Action_StartPlayingCardFromKing(ShelemMatch extraMatches) {
    std::vector<ShelemUICard*> discards;
    for (const quint8 id : extraMatches.cardsPlayed)
        discards.push_back(cards[id]);
    const bool hasChanged = removeExtraCards->RefreshCards(discards);
    RefreshPlayers();
    // Waits only if the server's discards differ from what lies there, so that the moved cards can
    // be seen.
    if (hasChanged) co_await host::seconds(1);
    PlayerOn(*extraMatches.winnerPlayerId)->SortCards();
    // The discards go to the king's side like a won trick, and only then does the first turn
    // start.
    table->SetMatchWinner(extraMatches, [this] { SetTurn(); });
}

// Tricks

void ShelemUIManager::Action_PlayCard(const ShelemAction& action) {
    RefreshPlayers();
    const ShelemMatch match = action.tableMatch.value_or(ShelemMatch());
    table->RefreshTable(match);
    // A winner means the trick is complete: it is collected first, and the turn comes after that.
    // Otherwise the turn follows as soon as the card lies on the table.
    if (match.winnerPlayerId)
        table->startRoutine(table->SitCardOnTable(
            cards[action.cardId], 1, [this, match] { table->SetMatchWinner(match, [this] { SetTurn(); }); }));
    else
        table->startRoutine(table->SitCardOnTable(cards[action.cardId], 0.5, [this] { SetTurn(); }));
    setHokme->RefreshHokme(table->hokme);
}

void ShelemUIManager::Action_PlayCardAndResetAndStartBidding(const ShelemAction& action) {
    // The action is captured by value, since the callback runs after this method has returned.
    table->startRoutine(table->SitCardOnTable(cards[action.cardId], 1, [this, action] {
        // The next turn comes with the next cards
        table->SetMatchWinner(*action.tableMatch);
        startRoutine(ShowScorePanelBeforeBidding(action));
    }));
}

host::Routine ShelemUIManager::ShowScorePanelBeforeBidding(ShelemAction action) {
    co_await host::seconds(1);
    PlaySound(finishRoundSound);
    for (ShelemUIPlayer* player : players)
        player->EndTurn();
    // Must come before the deal below, or it would put the new cards back into storage.
    ResetRound();
    scorePanel->CreateRoundScore(action.reoundScores);
    scorePanel->Show(false);
    co_await host::seconds(4);
    scorePanel->Hide();
    BraodCastStartCards(network->playersCards);
    bidPanel->StartBidding();
}

void ShelemUIManager::ResetRound() {
    // Every card returns to storage and loses its player, wherever it lay, so the next deal starts
    // from the same state as the first.
    for (ShelemUICard* card : cards) {
        creator->Store(*card);
        card->ResetActivity();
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
        table->SetMatchWinner(*action.tableMatch);
        // No SetTurn follows, so the user stays without a turn. The winning state was set by
        // TakeState.
        finishGamePanel->ShowFhinishGame(gameState);
    }));
}
