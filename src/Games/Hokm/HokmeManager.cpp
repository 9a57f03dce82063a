/*
 * Runs a Hokm table from the deal to the end of a trick, with one path for online play and one for
 * a local game. Offline, a card enters the rules model through PutCardOnTable, UpdateData reads
 * the outcome, and MoveCardsDastsStart and GetDasts clear the trick before its winner leads.
 * Online, the same UpdateData and GetDasts show what `network` has stored, and GetDasts then hands
 * control back to it. Chairs follow the order of play and places the screen; PlayerOn translates
 * from chair to place. onCreated must have filled the seats and the deck before cards are dealt,
 * since the rest indexes those lists.
 */
#include "Games/Hokm/HokmeManager.h"

#include "Core/Records/GameResult.h"
#include "GameLogic/Hokm/HokmeLogic.h"
#include "Games/Hokm/HokmeNetwork.h"
#include "Games/Hokm/HokmePlayer.h"
#include "Games/Hokm/HokmeTable.h"
#include "Games/Hokm/Panels/HokmeMenu.h"
#include "Games/Hokm/Panels/HokmeResetRoundPanel.h"
#include "Games/Hokm/Panels/HokmeTurnPanel.h"
#include "Games/Hokm/Panels/HokmeVectoryPanel.h"
#include "Games/Hokm/Panels/HokmeWaittingForPickHokme.h"
#include "Games/Kit/Cards/CardDeck.h"
#include "Games/Kit/Cards/CardHand.h"
#include "Games/Kit/Cards/CardTrick.h"
#include "Logging/VelkLog.h"

#include <algorithm>

using gamelogic::HokmeLogic;
using CardMode = PassoreCard::CardMode;

host::Ref<HokmeManager> HokmeManager::_head;

HokmeManager::HokmeManager(QObject* parent) : GameTable(parent) {}
HokmeManager::~HokmeManager() = default;

// Setting up the table

void HokmeManager::onCreated() {
    // Set before the parts are looked up, because they reach the table through `_head`.
    _head = this;
    loadSounds();
    if (!findParts()) return giveUp();
    if (!takeSeats(1, HokmeLogic::Chairs)) return;
    // Without a target a game against bots would never end
    server = std::make_unique<HokmeLogic>(std::max(1, room()->GameRound.value_or(7)), random);
    // The order matters from here: CreateCards reads the model's cards, and listenToHand needs the
    // hand that findParts stored in place 0.
    SitPlayers();
    CreateCards();
    listenToHand();
    if (!isOnline()) network->setEnabled(false);
    if (isViewer()) network->WatchGame();
    PlayMusic(musicAudioClip);
    emit changed();
}

bool HokmeManager::findParts() {
    PlayerList = takeAll<HokmePlayer>(&HokmePlayer::place);
    for (HokmePlayer* player : PlayerList)
        player->hand = player->object()->componentInChildren<CardHand>(true);
    // The table opens with four seats, a hand in each of them and the listed parts, or not at all;
    // later code uses these pointers without checking them again.
    return take(network, creator, table, turn_panel, menu, win_panel, Reset_panel,
                hokmewaittingforpickhokme) &&
           PlayerList.size() == HokmeLogic::Chairs &&
           std::ranges::find(PlayerList, nullptr, &HokmePlayer::hand) == PlayerList.end();
}

std::vector<std::shared_ptr<Present>> HokmeManager::playersOf(const Room& room) const {
    std::vector<std::shared_ptr<Present>> players(HokmeLogic::Chairs);
    if (isOnline()) {
        for (const auto& present : room.Presents)
            if (present && present->IsReady == true && present->ChairNumber < HokmeLogic::Chairs)
                players[*present->ChairNumber] = present;
        return players;
    }
    // Offline the user takes chair 0 and the others fill chairs 1 to 3 in the order of the room.
    // Whoever is left over gets no chair.
    players[0] = ownPresent();
    size_t chair = 1;
    for (const auto& present : room.Presents)
        if (present && present != ownPresent() && chair < players.size()) players[chair++] = present;
    return players;
}

void HokmeManager::SitPlayers() {
    for (HokmePlayer* player : PlayerList) {
        // `index` becomes the chair that belongs to this place on the screen. Turns and trick
        // winners are compared with `index`, while hands and bots go by `place`.
        player->set(player->index, seatAt(player->place));
        player->hand->own = player->place == 0 && !isViewer();
        bots[size_t(player->place)].player = player;
        bots[size_t(player->place)].Power = !isOnline() && player->place != 0;
    }
    table->team_1 = {PlayerOn(0), PlayerOn(2)};
    table->team_2 = {PlayerOn(1), PlayerOn(3)};
    StarterPlayer = PlayerOn(0);
    if (!isOnline()) return;
    // Others who read the shared room rely on this order
    auto& presents = room()->Presents;
    // Drops empty entries and those who are not ready, but keeps the user's own entry even when it
    // isn't ready yet.
    erase_if(presents, [this](const auto& present) {
        return !present || (present->IsReady != true && present != ownPresent());
    });
    std::ranges::stable_sort(presents, {}, &Present::ChairNumber);
}

void HokmeManager::CreateCards() {
    PassoreCards = creator->CreateCards<PassoreCard>();
    for (PassoreCard* card : PassoreCards) {
        // A card's number is its position in the model's deck, so suit and worth come from the
        // rules. Cardvalue keeps the plain worth, and Score is what ApplyTrump changes.
        const gamelogic::HokmeLogicCard& known = server->Cards[size_t(card->number)];
        card->mode = known.mode;
        card->Cardvalue = card->Score = known.BasicScore;
    }
}

void HokmeManager::CreateJokers() {
    for (const auto& [card, value] : creator->CreateJokers()) {
        auto* joker = static_cast<PassoreCard*>(card);
        joker->Cardvalue = joker->Score = value;
        // Appended at the end, so that the numbers of the ordinary cards remain valid as positions
        // in PassoreCards.
        PassoreCards.push_back(joker);
    }
}

void HokmeManager::listenToHand() {
    CardHand* hand = PlayerList[0]->hand;
    // With 9 or more cards a hand parts as soon as one of them is not playable; with 6 to 8 it
    // also needs 3 playable ones. So 2 of 8 gives false, 3 of 8 gives true, and 5 cards stay
    // together whatever is playable.
    hand->layout.mayPart = [](int playable, int held) {
        return playable < held && (held >= 9 || (playable >= 3 && held >= 6));
    };
    hand->mayDrag = [this](GameCard* card) { return mayDrag(*static_cast<PassoreCard*>(card)); };
    connect(hand, &CardHand::tapped, this,
            [](GameCard* card) { static_cast<PassoreCard*>(card)->OnClick(); });
    connect(hand, &CardHand::pickedUp, this, [this] {
        table->CancelCardMove();
        PlaySound(PutUpCard);
    });
    connect(hand, &CardHand::dropped, this, [](GameCard* card) { static_cast<PassoreCard*>(card)->Play(); });
}

bool HokmeManager::mayDrag(const PassoreCard& card) const {
    // Both sources hold a chair, which is why the comparison uses the seat's index and not its
    // place.
    const int turn = isOnline() ? network->Turn : server->UserTurn;
    return card.isactive && !PlayerList[0]->isused && turn == PlayerList[0]->index;
}

void HokmeManager::loadSounds() {
    // The pairs hold references, so assigning to `clip` in the loop below fills the members
    // themselves.
    const std::pair<host::AudioClipPtr&, const char*> clips[] = {
        {musicAudioClip, "music/Gameplay"}, {GetDast, "games/Trick"},        {Hokm_Boridan, "games/Cut"},
        {Hokm_End_Round, "games/RoundEnd"}, {Hokm_Show_Hokm, "games/Trump"}, {Loos, "games/Lost"},
        {PutCardOnTheTable, "games/Card"},  {PutUpCard, "games/CardLift"},   {Win, "games/Won"},
    };
    for (const auto& [clip, name] : clips)
        clip = TableSounds::clip(QLatin1String(name));
}

HokmePlayer* HokmeManager::PlayerOn(int chair) const { return PlayerList[size_t(placeOf(chair))]; }

int HokmeManager::rounds() const { return server ? server->Round.value_or(0) : 0; }

// Goes by the icon and not by HokmeMode: Saras and Naras leave HokmeMode at none, yet have the
// icons 4 and 5 and so count as known.
bool HokmeManager::IsHokmKnown() const { return m_trumpIcon >= 0; }

// Dealing

void HokmeManager::SetPlayersCard(int value) {
    // A flat list, chair after chair. With a value of 5, chair 2 takes the five cards from
    // position 10 on.
    const QList<int> cards = isOnline() ? network->Cards : server->GetPlayersCard(value);
    for (int chair = 0; chair < HokmeLogic::Chairs; ++chair) {
        HokmePlayer* player = PlayerOn(chair);
        player->Take(cards.mid(chair * value, value));
        if (!player->hand->own) player->hand->Lay();
    }
    // An earlier deal may still be sending cards; two routines at once would both work on the
    // user's hand.
    m_deal.stop();
    m_deal = startRoutine(MoveStartCards());
}

//! The user's cards come one by one, and are sorted once all are there.
host::Routine HokmeManager::MoveStartCards() {
    HokmePlayer& player = *PlayerList[0];
    if (!player.hand->own) co_return;
    player.hand->Arrange(0.2); // those already there make room
    int flown = 0;
    for (PassoreCard* card : player.Cards()) {
        // Cards from an earlier deal are marked already and stay where they are, so the second
        // deal flies in just the new ones. A card that has left the hand during the pauses is
        // skipped too.
        if (card->SetCardOnHand || card->hand != player.hand) continue;
        card->SetCardOnHand = true;
        PlaySound(PutCardOnTheTable);
        player.hand->Send(card, 0.5, host::Ease::InOutBack);
        ++flown;
        co_await host::seconds(0.05);
    }
    // Waits for the last flight, which takes 0.5 seconds, before sorting. With 8 new cards this
    // adds 0.05 * 8 + 0.5 = 0.9 seconds.
    co_await host::seconds(0.05 * flown + 0.5);
    player.SortingCardOnHandsPoints();
    co_await host::seconds(0.3);
}

// Detaches the cards from trick, hand and player, and hides them. The list is left as it is, so
// UselessCard still tells what was played until RestartCards empties it.
void HokmeManager::removeuesedcards(const std::vector<PassoreCard*>& list) {
    for (PassoreCard* card : list) {
        table->trick->Remove(card);
        if (card->hand) card->hand->Remove(card);
        card->Myplayer = nullptr;
        card->object()->setActive(false);
    }
}

void HokmeManager::RestartCards() {
    // Running movements end first. A deal that went on would send cards that have just gone back
    // into the deck.
    m_deal.stop();
    table->CancelCardMove();
    PlayerList[0]->hand->TakeBack();
    table->trick->Clear();
    table->TableMode = CardMode::none;
    UselessCard.clear();
    HokmeMode = CardMode::none;
    m_trumpIcon = -1;
    for (PassoreCard* card : PassoreCards) {
        creator->Store(*card);
        card->Myplayer = nullptr;
        // Clearing SetCardOnHand matters for the next round: MoveStartCards would otherwise take
        // the cards for dealt and not fly them.
        card->isactive = card->isBroadCast = card->SetCardOnHand = false;
        // Undoes the factor or the reversal that ApplyTrump put on the score.
        card->Score = card->Cardvalue;
    }
    RestartDasts();
    emit changed();
    VelkLog::Log(QStringLiteral("fullCards"));
}

void HokmeManager::RestartKingIcon() {
    for (HokmePlayer* player : PlayerList) {
        player->set(player->Crown, false);
        player->HideHokmeIcon();
    }
}

void HokmeManager::RestartDasts() {
    SetDasts(0, 0);
    menu->ClearHistory();
}

void HokmeManager::RestartScores() {
    table->team_1_round = table->team_2_round = 0;
    table->CheckToWinRound();
}

void HokmeManager::RestartKing(king winteam) {
    table->set(table->cardplace, false);
    // Passes true when the round went to the other team than HokmeKing: with team1 stored there, a
    // win by team2 gives true.
    turn_panel->NextMatchKing(winteam != HokmeKing);
}

// The cards merely leave the screen here. RestartCards puts them back into the deck and forgets
// the trump.
void HokmeManager::StartNewRound() {
    PlaySound(Hokm_End_Round);
    for (HokmePlayer* player : PlayerList) {
        player->SetHokmeIcon(0, false);
        player->ResetCardsActivity();
        player->set(player->Crown, false);
        removeuesedcards(player->Cards());
        player->Setdast(0);
    }
}

// The trump

void HokmeManager::ApplyTrump(int mode) {
    SarasNaras = mode < 0;
    HokmeMode = mode < 0 ? CardMode::none : CardMode(mode);
    for (PassoreCard* card : PassoreCards) {
        // The test of `mode` is needed because HokmeMode is none in a round without trump, and a
        // card whose own mode is none would match it.
        const bool isTrump = mode >= 0 && card->mode == HokmeMode;
        // A trump worth 5 scores 500 and so beats the plain worths. Naras turns the order round:
        // worth 1 scores HandSize, and worth HandSize scores 1. Working from Cardvalue lets this
        // run again without multiplying twice.
        card->Score = mode == HokmeLogic::NarasMode ? HokmeLogic::HandSize + 1 - card->Cardvalue
                                                    : card->Cardvalue * (isTrump ? 100 : 1);
    }
    set(m_trumpIcon, IconOf(mode));
}

void HokmeManager::NormalHokm(int mode) {
    // Online this is merely a request. The trump is applied when the server's confirmation reaches
    // the network part.
    if (isOnline()) {
        network->PostHokmeMode(mode);
        return;
    }
    hokmewaittingforpickhokme->object()->setActive(false);
    // The model has to take the trump first, as the turn and the full hands below are read from
    // it.
    ApplyTrump(server->PickNormalHokme(mode));
    StarterPlayer = PlayerOn(server->UserTurn);
    StarterPlayer->SetHokmeIcon(IconOf(mode));
    SetPlayersCard(HokmeLogic::HandSize);
    SetTurnOnTable();
}

void HokmeManager::Saras() { NormalHokm(HokmeLogic::SarasMode); }
void HokmeManager::Naras() { NormalHokm(HokmeLogic::NarasMode); }

// Turns and tricks

void HokmeManager::SetTurnOnTable() {
    if (!isOnline()) {
        // After the end of the game nobody is asked to move, so callers needn't check for it.
        if (!server->FinishGame) PlayerOn(server->UserTurn)->move();
        return;
    }
    // A winner is stored once a trick has been taken; what was played can then leave the screen
    // before the next lead.
    if (network->setwinner >= 0) removeuesedcards(UselessCard);
    for (HokmePlayer* player : PlayerList)
        if (player->Glow && player->index != network->Turn) player->ResetCardsActivity();
    PlayerOn(network->Turn)->move();
}

void HokmeManager::PutCardOnTable(PassoreCard& card) {
    const int result = server->table.PutCardOnTable(card.number);
    // The card already lies on the table when the model judges it. If refused, it is taken out of
    // the trick and the played cards, goes back to its player, and the turn is given anew.
    if (result != gamelogic::HokmeLogicTable::Refused) return UpdateData(result);
    HokmePlayer* player = card.Myplayer;
    table->trick->Remove(&card);
    std::erase(UselessCard, &card);
    player->Take({card.number});
    player->SortingCardOnHandsPoints(false);
    SetTurnOnTable();
}

void HokmeManager::SetDasts(int team1, int team2) {
    for (HokmePlayer* player : table->team_1)
        player->Setdast(team1);
    for (HokmePlayer* player : table->team_2)
        player->Setdast(team2);
}

void HokmeManager::UpdateData(int result, bool DontCardsMove) {
    if (isOnline()) {
        SetDasts(network->team_1_dast, network->team_2_dast);
        table->addScoretxt(network->team_1_round, network->team_2_round);
        // With the trick still open, showing the counters is enough: the network part gives the
        // turn itself.
        if (result == -1) return;
        return DontCardsMove ? GetDasts(result) : MoveCardsDastsStart(result);
    }
    const auto& model = server->table;
    // The table still shows the old rounds when a card ends one. With 2:1 on the table and 3:1 in
    // the model this is false, and the waiting panel keeps its marks unless the game is over.
    const bool isSameRound =
        table->team_1_round == model.team_1_round && table->team_2_round == model.team_2_round;
    if (server->FinishGame || isSameRound)
        hokmewaittingforpickhokme->SetDasts(model.team_1_dast, model.team_2_dast);
    if (server->FinishGame) endOfflineGame();
    // Harmless after the end of the game too, as SetTurnOnTable then asks nobody.
    if (result == -1) return SetTurnOnTable();
    MoveCardsDastsStart(result);
}

void HokmeManager::endOfflineGame() {
    hokmewaittingforpickhokme->OnHokme();
    // Offline the user has chair 0 and therefore plays for team 1.
    const bool isWon = server->table.team_1_round > server->table.team_2_round;
    win_panel->FillWinPanel(isWon ? GameResult::State::Win : GameResult::State::Lose);
}

void HokmeManager::MoveCardsDastsStart(int result) {
    // Messages may have been lost, or the user came when the trick was half played
    if (table->trick->count() < HokmeLogic::Chairs) return GetDasts(result);
    const host::SceneObject* winner = PlayerOn(result)->object();
    table->trick->Gather(winner, {winner->width() / 2, winner->height() / 2}, 0.2,
                         [this, result] { GetDasts(result); });
}

void HokmeManager::GetDasts(int result) {
    PlaySound(GetDast);
    PlayerTurnIndex = result;
    // Must precede OnTrickTaken or the next move, so that the new trick starts on an empty table.
    removeuesedcards(UselessCard);
    table->trick->Clear();
    if (isOnline()) return network->OnTrickTaken();

    VelkLog::Log(QStringLiteral("SetWinner = %1").arg(result));
    for (HokmePlayer* player : PlayerList)
        if (player->index != result) player->ResetCardsActivity();
    const auto& model = server->table;
    SetDasts(model.team_1_dast, model.team_2_dast);
    // The winner leads only if the round goes on: the trump is shown, the game isn't over, and the
    // model has a trump suit or plays without one.
    if (IsHokmKnown() && !server->FinishGame && (server->Hokme != CardMode::none || server->SarasOrNaras))
        PlayerOn(result)->move();
    table->addScoretxt(model.team_1_round, model.team_2_round);
}

void HokmeManager::MoveCrown(HokmePlayer& king) {
    // Without a flying crown in the scene the seat simply shows its own at once.
    if (!Crown) return king.set(king.Crown, true);
    const host::SceneObject* seat = king.object();
    const QPointF head = Crown->parentItem()->mapFromItem(seat, QPointF(seat->width() / 2, 0));
    Crown->setPosition(
        {(Crown->parentItem()->width() - Crown->width()) / 2, Crown->parentItem()->height() * 0.4});
    Crown->setActive(true);
    // Ends centred over the seat and 20 units into it. For a crown of 60 by 50 and a seat whose
    // top centre is (300, 200) the target is (270, 170), which puts its lower edge at 220. On
    // arrival it is hidden and the seat's own crown takes its place.
    host::tween::move(Crown, head - QPointF(Crown->width() / 2, Crown->height() - 20), 0.5)
        .owner(this)
        .onComplete([this, seat = &king] {
            Crown->setActive(false);
            seat->set(seat->Crown, true);
        });
}
