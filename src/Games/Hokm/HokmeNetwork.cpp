/*
 * Connects the table to the game server: it sends the user's choices and turns the server's
 * messages into changes on the screen. HandelData sorts out foreign messages and passes the others
 * to one method for each kind of news. A round goes from startRound, whose routine PickHokme
 * clears the table and deals five cards, through confirmTrump with the full hands, to confirmCard
 * for the cards played. A taken trick comes back from the manager through OnTrickTaken, which
 * gives the next turn. Messages may be lost or come early, so the later steps stop a set-up that
 * still runs and make up for a start that was missed.
 */
#include "Games/Hokm/HokmeNetwork.h"

#include "GameLogic/Hokm/HokmeLogic.h"
#include "Games/Hokm/HokmeManager.h"
#include "Games/Hokm/HokmePlayer.h"
#include "Games/Hokm/HokmeTable.h"
#include "Games/Hokm/Panels/HokmeMenu.h"
#include "Games/Hokm/Panels/HokmeTurnPanel.h"
#include "Games/Hokm/Panels/HokmeVectoryPanel.h"
#include "Games/Hokm/Panels/HokmeWaittingForPickHokme.h"
#include "Games/Kit/Cards/CardHand.h"
#include "Games/Kit/Cards/CardTrick.h"
#include "Games/Kit/Table.h"
#include "Logging/VelkLog.h"

#include <algorithm>

using gamelogic::HokmeLogic;
using CardMode = PassoreCard::CardMode;

using hokm::manager;

// Requests

HokmeNetwork::Action HokmeNetwork::request() {
    // Room and user are common to the requests built on this; callers add what is special to
    // theirs. It needs an open room and a known user.
    Action action;
    action.RoomId = manager().room()->Id;
    action.UserId = Table::ownUser()->Id;
    return action;
}

void HokmeNetwork::SendReady() { sendReady(TodoEnum::Hokm_ReadyFromClient, StateEnum::Hokm_InGame); }

// Changes nothing on the table. The trump shows once confirmTrump has the server's answer.
void HokmeNetwork::PostHokmeMode(int Hokme) const {
    if (manager().isViewer()) return;
    Action action = request();
    action.Id = action.UserId;
    action.Mode = Hokme;
    send(TodoEnum::Hokm_ChooseHokmFromClient, StateEnum::Hokm_InGame, action);
}

void HokmeNetwork::PostCardToServer(const PassoreCard& card) const {
    if (manager().isViewer()) return;
    Action action = request();
    action.Id = action.UserId;
    // The card must still have its player here, because the chair is read from it.
    action.ChairNumber = quint8(card.Myplayer->index);
    action.Cardindex = card.number;
    // The same code serves both ways: sent, it carries the card that the user plays; received,
    // HandelData treats it as a refusal.
    send(TodoEnum::Hokm_ActionFromClientWasWrong, StateEnum::Hokm_InGame, action);
}

void HokmeNetwork::GetHistoryRequest() const {
    send(TodoEnum::Hokm_GetHistories, StateEnum::Hokm_InGame, request());
}

void HokmeNetwork::WatchGame() {
    // Makes PickHokme treat the next start as a later round, so that it clears the table first.
    IsRestart = true;
    manager().set(manager().PanelBlocker, true);
    send(TodoEnum::Hokm_PlayerConnectAgain, StateEnum::Hokm_InGame, *manager().ownPresent());
}

//! Watchers, too, are told the whole round: a snapshot alone doesn't say who names the trump.
void HokmeNetwork::askForState() { SendReady(); }

// News

void HokmeNetwork::beBusy() {
    m_isBusy = true;
    m_patience.stop();
    // A routine that does nothing but run for three seconds, used as a timer by isBusy.
    m_patience = startRoutine([]() -> host::Routine { co_await host::seconds(3); });
}

// Being busy ends when a step clears the flag, or at the latest three seconds after the last
// beBusy. A step that was stopped half way therefore cannot block for good.
bool HokmeNetwork::isBusy() const { return m_isBusy && m_patience.isRunning(); }

void HokmeNetwork::HandelData(const ObjectForSend& message) {
    static constexpr TodoEnum AccessTodos[] = {TodoEnum::Hokm_StartGameFromServer,
                                               TodoEnum::Hokm_ConfirmHokmFromServer,
                                               TodoEnum::Hokm_ActionFromClientWasWrong,
                                               TodoEnum::Hokm_ActionConfirmFromServer,
                                               TodoEnum::Hokm_EndGameFromServer,
                                               TodoEnum::Hokm_PlayerConnectAgain,
                                               TodoEnum::Hokm_GetHistories};
    Action action;
    TurnObject turn;
    // Unknown codes, unreadable content and other rooms are passed over silently; a chair outside
    // 0 to 3 in a message for this room is an error.
    if (std::ranges::find(AccessTodos, message.code()) == std::end(AccessTodos) ||
        !TryDeserializeGameAction(message, action, turn) || !IsOwnRoom(message, action.RoomId))
        return;
    if (turn.chairNumber >= HokmeLogic::Chairs) throw BadMessage("wrong chairNumber");

    switch (message.code()) {
    case TodoEnum::Hokm_StartGameFromServer:
        return startRound(action, turn);
    case TodoEnum::Hokm_ConfirmHokmFromServer:
        return confirmTrump(action, turn);
    case TodoEnum::Hokm_ActionFromClientWasWrong:
        return refuseCard();
    case TodoEnum::Hokm_ActionConfirmFromServer:
        return confirmCard(action, turn);
    case TodoEnum::Hokm_EndGameFromServer:
        return endGame(action, message);
    case TodoEnum::Hokm_PlayerConnectAgain:
        return takeSnapshot(action, turn);
    default:
        return showHistory(message);
    }
}

void HokmeNetwork::checkCards(const QList<int>& cards, const char* name) {
    std::array<bool, HokmeLogic::DeckSize> seen{};
    // IsCard is tested first, which keeps the index into `seen` in range. The exchange marks the
    // card and returns the old mark: in 7, 7 the first passes and the second throws.
    for (const int card : cards)
        if (!HokmeLogic::IsCard(card) || std::exchange(seen[size_t(card)], true))
            throw BadMessage(std::string("wrong ") + name);
}

void HokmeNetwork::checkDeal(const QList<int>& cards, int each) {
    // For the first deal `each` is 5, so exactly 20 cards are expected. SetPlayersCard cuts the
    // list by this size.
    if (cards.size() != qsizetype(each) * HokmeLogic::Chairs) throw BadMessage("wrong number of ListCards");
    checkCards(cards, "ListCards");
}

void HokmeNetwork::takeCounters(const Action& action) {
    team_1_round = need(action.RoundTeam1, "RoundTeam1");
    team_2_round = need(action.RoundTeam2, "RoundTeam2");
    team_1_dast = need(action.DastTeam1, "DastTeam1");
    team_2_dast = need(action.DastTeam2, "DastTeam2");
}

// A round begins

void HokmeNetwork::startRound(const Action& action, const TurnObject& turn) {
    checkDeal(action.ListCards, 5);
    // A missing winner counts as -1, which means that no trick has to be gathered before the new
    // round.
    const int winner = needBetween(action.Winner.value_or(-1), -1, HokmeLogic::Chairs - 1, "Winner");
    King = needBetween(action.King, 0, HokmeLogic::Chairs - 1, "King");
    VelkLog::Log(QStringLiteral("HOKME King = %1").arg(King));
    Cards = action.ListCards;
    // The tricks that the seats show are those of the round that ends
    HokmeWaittingForPickHokme& waiting = *manager().hokmewaittingforpickhokme;
    waiting.SetDasts(manager().PlayerOn(0)->Dasts, manager().PlayerOn(1)->Dasts);
    if (IsRestart && action.Cardindex) waiting.CreditKing(King);
    takeCounters(action);
    takeClock(turn);
    setwinner = winner;
    // The card that ended the last round, if the message names one. Anything that isn't a card
    // becomes -1, and PickHokme then skips the playing of it.
    Cardindex = action.Cardindex && HokmeLogic::IsCard(*action.Cardindex) ? *action.Cardindex : -1;
    // A gathering left from the last trick would call UpdateData in the middle of the new set-up;
    // PickHokme starts its own if it needs one.
    m_gathering.stop();
    beBusy();
    m_setUp = startRoutine(PickHokme());
}

// Finishes the old round on the screen, then opens the new one. Any later news may stop it at one
// of its waits through stopSetUp, so the flags that others rely on are set after the table has
// been cleared.
host::Routine HokmeNetwork::PickHokme() {
    const auto holdsCards = [](const HokmePlayer* player) { return player->hand->count() > 0; };
    // Cards in a hand show that a round has been played here, even if nothing has set IsRestart.
    const bool isFirst = !IsRestart && std::ranges::none_of(manager().PlayerList, holdsCards);
    if (!isFirst) {
        // Keeps the user from touching cards while the last trick is shown; resetTable lifts it
        // again.
        manager().set(manager().PanelBlocker, true);
        if (Cardindex >= 0) {
            playConfirmedCard();
            manager().PlayerTurnIndex = std::max(0, setwinner);
            if (setwinner >= 0) m_gathering = startRoutine(waitAndDeleteTableCards());
            // The gathering ends in OnTrickTaken. That sees this set-up running and gives no turn,
            // as the round is over.
            co_await m_gathering;
            co_await host::seconds(0.3); // until the cards have reached the winner
        }
        resetTable();
        manager().PlaySound(manager().Hokm_End_Round);
    }
    // Also first of all: who comes back while the trump is named has missed rounds
    manager().table->addScoretxt(team_1_round, team_2_round);
    // Tells confirmTrump that the start has arrived and the table is clear. If the routine is
    // stopped before this line, confirmTrump does the clearing itself.
    m_isRoundSetUp = IsRestart = true;
    Turn = King;
    setwinner = -1;
    // The opening names the first king itself. It may be over, without having known him, or never come.
    HokmeTurnPanel& opening = *manager().turn_panel;
    if (isFirst && opening.King)
        opening.CrownKing();
    else if (!isFirst || !opening.object()->isActive())
        opening.NextMatchKing(true);
    manager().hokmewaittingforpickhokme->Ask(King == manager().ownChair());
    // Deals from Cards, which startRound has filled. The table must be clear by now, or old cards
    // would count as held.
    manager().SetPlayersCard(5);
    m_isBusy = false;
}

//! What comes next cannot wait any longer.
void HokmeNetwork::stopSetUp() {
    if (!m_setUp.isRunning()) return;
    // The routine may have been stopped between blocking the table and resetting it, so the block
    // has to be lifted here.
    m_setUp.stop();
    manager().set(manager().PanelBlocker, false);
}

void HokmeNetwork::resetTable() {
    m_gathering.stop();
    manager().RestartCards();
    manager().RestartKingIcon();
    for (HokmePlayer* player : manager().PlayerList)
        player->ResetCardsActivity();
    // Keeps OnConnected from showing the trump of the last round again.
    Hokm = Unknown;
    manager().set(manager().PanelBlocker, false);
}

void HokmeNetwork::showTrump(int mode) {
    Hokm = mode;
    manager().ApplyTrump(mode);
    // The cards get their strength even if the king isn't known; just the icon at a seat has to
    // wait.
    if (King < 0) return;
    for (HokmePlayer* player : manager().PlayerList)
        if (player->index == King)
            player->SetHokmeIcon(HokmeManager::IconOf(mode));
        else
            player->HideHokmeIcon();
}

void HokmeNetwork::closeStartPanels() {
    if (manager().turn_panel->object()->isActive()) {
        manager().turn_panel->object()->setActive(false);
        // With a known king the opening is cut short by crowning him directly.
        if (King >= 0)
            manager().turn_panel->CrownKing();
        else
            SendReady(); // the user has come back in the middle of a round, and is told how it stands
    }
    HokmeWaittingForPickHokme& waiting = *manager().hokmewaittingforpickhokme;
    if (!waiting.OnWithBtn) waiting.object()->setActive(false);
}

void HokmeNetwork::confirmTrump(const Action& action, const TurnObject& turn) {
    // Both checks stand before stopSetUp, so a wrong deal or mode leaves a running set-up alone.
    checkDeal(action.ListCards, HokmeLogic::HandSize);
    const int mode = needBetween(action.Mode, HokmeLogic::NarasMode, 3, "Mode");
    stopSetUp();
    if (!m_isRoundSetUp) { // its start was lost
        // The message's turn is taken as the king, who leads the first trick of the round.
        King = turn.chairNumber;
        resetTable();
        manager().turn_panel->CrownKing();
    }
    // Cleared at once, so that the next confirmation without a start before it is noticed again.
    m_isRoundSetUp = false;
    IsRestart = true;
    takeClock(turn);
    Cards = action.ListCards;
    Turn = turn.chairNumber;
    setwinner = -1;
    closeStartPanels();
    // Comes before the deal, so that the cards already have their strength under this trump when
    // the hand is sorted.
    showTrump(mode);
    manager().SetPlayersCard(HokmeLogic::HandSize);
    manager().SetTurnOnTable();
    m_isBusy = false;
}

// Cards

void HokmeNetwork::refuseCard() {
    Errore = QStringLiteral("You cant use this Card ! 403");
    VelkLog::Log(Errore);
    // A card that was only lifted stays lifted
    manager().PlayerList[0]->hand->TakeBack();
}

void HokmeNetwork::confirmCard(const Action& action, const TurnObject& turn) {
    const std::array hands{action.Player_0_Cardindex, action.Player_1_Cardindex, action.Player_2_Cardindex,
                           action.Player_3_Cardindex};
    // Hands and open trick are joined for one check, so a card that is in two hands, or in a hand
    // and on the table, counts as a duplicate. The played cards are checked apart, since those of
    // the open trick may be among them.
    checkCards(hands[0] + hands[1] + hands[2] + hands[3] + action.tableCards, "hands");
    checkCards(action.UselessCards, "UselessCards");
    const int mode = needBetween(action.Mode, HokmeLogic::NarasMode, 3, "Mode");
    const int card = needBetween(action.Cardindex, 0, HokmeLogic::DeckSize - 1, "Cardindex");
    const int winner = needBetween(action.Winner, -1, HokmeLogic::Chairs - 1, "Winner");

    stopSetUp();
    m_gathering.stop();
    m_isRoundSetUp = false;
    IsRestart = true;
    closeStartPanels();
    // Showing the trump again is needed if it differs, if the table doesn't know it, or if the
    // king is known but no seat has the icon. Otherwise the scores stay untouched.
    const bool isShown = std::ranges::any_of(manager().PlayerList, [](auto* p) { return p->HokmeIcon >= 0; });
    if (Hokm != mode || !manager().IsHokmKnown() || (King >= 0 && !isShown)) showTrump(mode);

    // While the trick is open the card came from whoever sits before the next to play
    const int player = winner >= 0 ? Turn : (turn.chairNumber + HokmeLogic::Chairs - 1) % HokmeLogic::Chairs;
    // `player` is worked out before Turn changes below. For a taken trick it is the old Turn,
    // whoever was to play last. For an open one it is the chair before the next: with chair 0 to
    // play, (0 + 4 - 1) % 4 gives 3.
    takeClock(turn);
    takeCounters(action);
    setwinner = winner;
    Cardindex = card;
    Turn = turn.chairNumber;
    tableCards = action.tableCards;
    uselesscards = action.UselessCards;
    // The confirmed card isn't among the shown ones yet, hence the added one. With 7 shown, 8 on
    // the server is in order and 9 is logged as a gap. The correction itself follows in
    // CheckAndReconnect.
    if (const auto shown = qsizetype(manager().UselessCard.size()) + 1; uselesscards.size() > shown)
        VelkLog::Log(QStringLiteral("Connect Again ... server Useless: %1 And GameUseless: %2")
                         .arg(uselesscards.size())
                         .arg(shown));
    // Hands and trick are put right first, so that the confirmed card flies into a table that
    // matches the server's.
    CheckAndReconnect(hands, tableCards, player);
    playConfirmedCard();
    if (setwinner >= 0) {
        // The turn isn't given yet. It follows from OnTrickTaken when the trick has been gathered.
        beBusy();
        m_gathering = startRoutine(waitAndDeleteTableCards());
        return;
    }
    m_isBusy = false;
    // The first card on the table sets the suit to follow. If the list is empty, the confirmed
    // card is the one that led.
    const int led = action.tableCards.value(0, Cardindex);
    manager().table->TableMode = manager().PassoreCards[size_t(led)]->mode;
    manager().StarterPlayer = manager().PlayerOn(Turn);
    manager().SetTurnOnTable();
}

//! Brings hands, marks and the open trick in line with the server's. The confirmed card is left to fly.
void HokmeNetwork::CheckAndReconnect(const std::array<QList<int>, 4>& hands, const QList<int>& tableCards,
                                     int player) {
    VelkLog::LogColor(QStringLiteral("[HokmReconnect] players=%1, idxLists=%2, table=%3, nullHands=0")
                          .arg(manager().PlayerList.size())
                          .arg(hands.size())
                          .arg(tableCards.size()),
                      Qt::cyan);
    for (int chair = 0; chair < HokmeLogic::Chairs; ++chair) {
        HokmePlayer* seat = manager().PlayerOn(chair);
        QList<int> wanted = hands[size_t(chair)], held;
        // A copy taken before the hand changes, needed below to find the cards that have dropped
        // out of it.
        const auto before = seat->Cards();
        // The confirmed card is left out, as it may still be in the hand on the screen. Without
        // this a normal move would look like a difference.
        for (const PassoreCard* card : before)
            if (card->number != Cardindex) held.append(card->number);
        // Sorted on both sides, since the order in a hand doesn't matter for the comparison.
        std::ranges::sort(wanted);
        std::ranges::sort(held);
        if (held == wanted) continue;
        seat->CheckCardsOnHand(wanted);
        // Cards that lost their hand and are neither on the table nor about to fly were played
        // unseen, so they leave the screen.
        for (PassoreCard* card : before)
            if (!card->hand && card->number != Cardindex && !tableCards.contains(card->number))
                manager().removeuesedcards({card});
        seat->SortingCardOnHandsPoints(false, 0);
        seat->hand->Lay();
    }
    manager().SetDasts(team_1_dast, team_2_dast);
    manager().table->addScoretxt(team_1_round, team_2_round);

    manager().table->CheckUseLessCardsOnTable(tableCards);
    LayTrick(tableCards, player, Cardindex);
}

//! The cards lie in the order in which they were played, the last of them by `player`.
void HokmeNetwork::LayTrick(const QList<int>& cards, int player, int flying) {
    const qsizetype count = cards.size();
    for (qsizetype i = 0; i < count; ++i) {
        PassoreCard* card = manager().PassoreCards[size_t(cards[i])];
        // Counts back from the last player. With three cards and player 1 last, the seats are (1 +
        // 8 - 2) % 4 = 3, then 0, then 1. Adding two full rounds of chairs keeps the sum above
        // zero for a trick of four. A card that already has a player keeps it.
        if (!card->Myplayer)
            card->Myplayer = manager().PlayerOn(int(player + 2 * HokmeLogic::Chairs - (count - 1 - i)) %
                                                HokmeLogic::Chairs);
        // The flying card is left to playConfirmedCard, and one that already lies in the trick
        // isn't put there twice.
        if (card->number == flying || manager().table->trick->Holds(card)) continue;
        manager().table->trick->Put(card, card->Myplayer->place, 0);
        card->Move(true);
    }
}

// Cardindex must be a real card here, as it is used as a position in the deck; callers check that
// first.
void HokmeNetwork::playConfirmedCard() {
    PassoreCard* card = manager().PassoreCards[size_t(Cardindex)];
    if (!card->Myplayer) card->Myplayer = manager().PlayerOn(Turn);
    card->isBroadCast = true;
    manager().table->set(manager().table->cardplace, false);
    // A card that the trick already holds stays where it is instead of flying a second time.
    if (!manager().table->trick->Holds(card)) card->Move();
}

host::Routine HokmeNetwork::waitAndDeleteTableCards() {
    // The suit to follow is dropped at once, before the wait, as the next lead is free.
    manager().table->TableMode = CardMode::none;
    // Leaves the last card in view for a moment. The winner is read after the pause, so setwinner
    // must stay valid until then.
    co_await host::seconds(0.75);
    manager().UpdateData(setwinner);
}

// Chair 3 is followed by chair 0.
int HokmeNetwork::nextTutn() { return Turn = (Turn + 1) % HokmeLogic::Chairs; }

void HokmeNetwork::OnConnected() {
    constexpr int MostRounds = 6; // with one more the game is over
    if (std::max(team_1_round, team_2_round) > MostRounds) {
        startRoutine(fillWinPanel({}));
        return;
    }
    // Covers a trump that arrived while the table wasn't showing it: either the table has none, or
    // the panel for naming it is still open.
    if (Hokm != Unknown && (!manager().IsHokmKnown() || manager().hokmewaittingforpickhokme->isShown())) {
        showTrump(Hokm);
        closeStartPanels();
    }
    // Rebuilt from the server's list. Cards of the open trick are kept out, because the whole list
    // is taken off the screen right after.
    manager().UselessCard.clear();
    for (const int card : std::as_const(uselesscards))
        if (!tableCards.contains(card)) manager().UselessCard.push_back(manager().PassoreCards[size_t(card)]);
    manager().removeuesedcards(manager().UselessCard);
    // The last card was played by the chair before the one whose turn it is.
    LayTrick(tableCards, (Turn + HokmeLogic::Chairs - 1) % HokmeLogic::Chairs);
    manager().SetTurnOnTable();
}

void HokmeNetwork::OnTrickTaken() {
    // A trick gathered inside PickHokme leaves the flag set, and that routine clears it when the
    // new round stands.
    m_isBusy = m_setUp.isRunning();
    if (m_isBusy) return; // the round is over
    Turn = setwinner;
    manager().StarterPlayer = manager().PlayerOn(Turn);
    manager().SetTurnOnTable();
}

// The end

void HokmeNetwork::endGame(const Action& action, const ObjectForSend& message) {
    // No set-up or gathering may go on, since either would change the table or give a turn under
    // the result panel.
    stopSetUp();
    m_gathering.stop();
    closeStartPanels();
    // A last card in the message marks a game played to its end; without one it counts as
    // abandoned.
    const QList<GameResult> results =
        takeResults(message, action.Cardindex ? Ending::Played : Ending::Abandoned);
    // Whatever else is missing: the players learn who has won
    team_1_round = action.RoundTeam1.value_or(team_1_round);
    team_2_round = action.RoundTeam2.value_or(team_2_round);
    team_1_dast = action.DastTeam1.value_or(team_1_dast);
    team_2_dast = action.DastTeam2.value_or(team_2_dast);
    setwinner = -1; // nobody is to play any more
    manager().menu->CreateMatch(action.Histories);
    // The final card still flies, and the pause in fillWinPanel leaves time to see it.
    if (action.Cardindex && HokmeLogic::IsCard(*action.Cardindex)) {
        Cardindex = *action.Cardindex;
        playConfirmedCard();
    }
    startRoutine(fillWinPanel(results));
}

host::Routine HokmeNetwork::fillWinPanel(QList<GameResult> results) {
    co_await host::seconds(0.75);
    // With -1 the manager shows marks and rounds but gathers no trick, so no new turn comes of it.
    manager().UpdateData(-1);
    HokmeWaittingForPickHokme& waiting = *manager().hokmewaittingforpickhokme;
    waiting.SetDasts(team_1_dast, team_2_dast);
    manager().win_panel->FillWinPanel(results);
}

// Answers

void HokmeNetwork::takeSnapshot(const Action& action, const TurnObject& turn) {
    // Hands and open trick must not share a card. Players' messages are checked as well, although
    // only watchers go on from here.
    checkCards(action.ListCards + action.tableCards, "ListCards");
    if (action.tableCards.size() > HokmeLogic::Chairs) throw BadMessage("wrong number of tableCards");
    if (!manager().isViewer()) return;
    QList<int> counts = action.PlayersCardsCount;
    int total = 0;
    for (const int count : counts)
        total += std::clamp(count, 0, HokmeLogic::DeckSize);
    if (counts.size() != HokmeLogic::Chairs || total != action.ListCards.size() || counts.contains(-1))
        throw BadMessage("wrong PlayersCardsCount");
    takeCounters(action);
    tableCards = action.tableCards;
    Turn = turn.chairNumber;
    // A missing or impossible mode is no error here: the trump on the table simply stays as it is.
    if (action.Mode && *action.Mode >= HokmeLogic::NarasMode && *action.Mode <= 3) showTrump(*action.Mode);
    std::vector<PassoreCard*> gone;
    int next = 0;
    for (int chair = 0; chair < HokmeLogic::Chairs; ++chair) {
        HokmePlayer* player = manager().PlayerOn(chair);
        const auto held = player->Cards();
        gone.insert(gone.end(), held.begin(), held.end());
        // The hands follow one another in a single list. With counts of 5, 5, 4 and 5, chair 2
        // takes four cards from position 10 and chair 3 goes on at 14.
        player->CheckCardsOnHand(action.ListCards.mid(next, counts[chair]));
        player->hand->Lay();
        next += counts[chair];
    }
    // What was played meanwhile
    std::erase_if(gone, [&](auto* card) { return card->hand || action.tableCards.contains(card->number); });
    manager().removeuesedcards(gone);
    // A running gathering is about to clear the trick itself; laying cards now would get in its
    // way.
    if (!m_gathering.isRunning()) {
        manager().table->CheckUseLessCardsOnTable(action.tableCards);
        LayTrick(action.tableCards, (Turn + HokmeLogic::Chairs - 1) % HokmeLogic::Chairs);
    }
    manager().SetDasts(team_1_dast, team_2_dast);
    manager().table->addScoretxt(team_1_round, team_2_round);
}

void HokmeNetwork::showHistory(const ObjectForSend& message) const {
    // The tricks are the third entry of the message, so a shorter one is refused before it is
    // read.
    if (message.objectData.size() < 3) throw BadMessage("no history");
    const auto tricks =
        Serializer::TryDeserialize<QList<gamelogic::HokmeLogicHistoryMatch>>(message.objectData[2]);
    if (!tricks) throw BadMessage("wrong history");
    manager().menu->CreateMatch(*tricks);
}
