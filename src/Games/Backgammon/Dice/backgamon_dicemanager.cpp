/*
 * Leads the table's dice through a turn. A roll ends in ClickDice(), which takes the values from
 * the rules model or the network, fills Active_Dices and has the playable dice worked out. Each
 * arrived move comes back through EndUseDice(), which takes its die from that list and either
 * works out the remaining dice or offers to finish the turn. CheckPass() handles the case where
 * nothing can be played. Active_Dices, SelectedDice and Record are shared by these steps and by
 * undo, so they have to change together.
 */
#include "Games/Backgammon/Dice/backgamon_dicemanager.h"

#include "GameLogic/Backgammon/BackgamonLogic_DiceManager.h"
#include "Games/Backgammon/Board/backgamon_nut.h"
#include "Games/Backgammon/Dice/backgamon_DiceAnimationHandler.h"
#include "Games/Backgammon/Rules/BackgamonClientActivityContext.h"
#include "Games/Backgammon/Rules/backgamon_FeutureLineActivity.h"
#include "Games/Backgammon/Rules/backgamon_blockrule.h"
#include "Games/Backgammon/backgamon_manager.h"
#include "Games/Backgammon/backgamon_network.h"
#include "Games/Backgammon/backgamon_player.h"
#include "Logging/VelkLog.h"

#include <algorithm>
#include <array>

// Members are initialised in the order of their declaration, so the contexts must stay declared
// above the activities, which are built with references to them.
backgamon_dicemanager::backgamon_dicemanager(QObject* parent)
    : TableWidget(parent), m_diceContext(std::make_unique<BackgamonClientDiceActivityContext>(*this)),
      m_lineContext(std::make_unique<BackgamonClientLineActivityContext>()), _diceActivity(*m_diceContext),
      _lineActivity(*m_lineContext) {}

// Defined here because the header only declares the context classes, and unique_ptr needs the
// complete types to delete them.
backgamon_dicemanager::~backgamon_dicemanager() = default;

void backgamon_dicemanager::onCreated() {
    test_dice = object()->add<backgamon_FeutureLineActivity>();
    test_dice->dicemanager = this;
    for (backgamon_dice* die : Players_Dices) {
        // What the dice show decides what can be done with them
        connect(die, &TableWidget::changed, this, &TableWidget::changed);
        die->SetDiceState(backgamon_dice::Remove);
    }
}

// Roll

bool backgamon_dicemanager::isRolling() const {
    return std::ranges::any_of(DicesAnimation, &backgamon_DiceAnimationHandler::isRolling);
}

void backgamon_dicemanager::StopRolling() {
    for (backgamon_DiceAnimationHandler* roll : DicesAnimation)
        roll->Stop();
}

bool backgamon_dicemanager::canRoll() const {
    // Both flags are needed: Dice_btn shows the button, DiceButton lets it be pressed. ClickDice()
    // clears the second one, so a side can't roll twice.
    return Dice_btn && DiceButton && !isRolling() && backgamon_manager::head->isYourTurn();
}

void backgamon_dicemanager::StartTakeDiceAnimation() {
    backgamon_manager* head = backgamon_manager::head;
    if (isRolling()) return;
    if (head->isOnline()) {
        // Online a press only sends the request; no roll is started and no value is drawn here.
        head->network->SendDiceRequest();
        return;
    }
    set(ShowPanelDiceClick, false);
    DicesAnimation[head->turn]->StartDiceAnimation();
    emit changed();
}

void backgamon_dicemanager::ClickDice() {
    backgamon_manager* head = backgamon_manager::head;
    std::array<int, 2> values{};
    if (head->isOnline()) {
        VelkLog::Log(QStringLiteral("ClickDice"));
        values = {head->network->DiceValue_0, head->network->DiceValue_1};
    } else {
        set(ShowPanelDiceClick, false);
        gamelogic::BackgamonLogic_DiceManager& rolled = *head->server->dice_manager;
        // After a refused roll the table keeps the dice that lie on it
        if (!rolled.ClickDice(head->server->turn)) return;
        const auto& dice = rolled.DiceOf(head->turn);
        values = {dice[0]->dice, dice[1]->dice};
    }

    // A copy of the side's list: shortening it, or erasing spent dice from it later, leaves the
    // side's own list whole.
    Active_Dices = DicesOf(head->turn);
    const bool isDouble = values[0] == values[1];
    for (size_t i = 0; i < Active_Dices.size(); ++i) {
        // The two values repeat over the side's four dice. A roll of 6 and 3 gives 6, 3, 6, 3, and
        // the last two are taken off the table; 4 and 4 gives four playable fours.
        Active_Dices[i]->GetDice(values[i % 2]);
        if (i >= 2 && !isDouble) Active_Dices[i]->SetDiceState(backgamon_dice::Remove);
    }
    if (isDouble)
        head->PlaySound(head->JoftTass_sound);
    else
        Active_Dices.resize(2);

    set(DiceButton, false);
    RemovePassDices();
    // The dice need their states and the lines their light before PlayBot() is called.
    Check_Dice_Mode();
    head->PlayBot();
}

void backgamon_dicemanager::RemovePassDices() {
    // An empty list only puts out the glow of the moves made before.
    ActiveBlueGlows({});
    for (backgamon_dice* die : DicesOf(1 - backgamon_manager::head->turn))
        die->SetDiceState(backgamon_dice::Remove);
}

// Playable dice and lines

void backgamon_dicemanager::Check_Dice_Mode() { _diceActivity.Check_Dice_Mode(); }

void backgamon_dicemanager::Active_Lines(int die) {
    backgamon_manager* head = backgamon_manager::head;
    // The rules light the lines for this value first, and the block rule then works on that
    // result, so the two calls can't change places.
    _lineActivity.Active_Lines(die);
    if (head->CurrentPlayer().state != Backgamon::Win) {
        // Holds the values of all unplayed dice, the one asked about included: after a roll of 6
        // and 3 it is {6, 3}, and once the 6 is spent it is {3}.
        std::vector<int> remaining;
        for (const backgamon_dice* active : Active_Dices)
            remaining.push_back(active->dice);
        backgamon_blockrule::FilterActiveLines(die, remaining);
    }
    head->ResizeLinesScale(true);
}

void backgamon_dicemanager::RelightSelectedDice() {
    // SelectedDice still points to a die after it is spent, so its mode has to be checked too.
    // During an undo the lines stay dark until restoreDice() lights them.
    if (!m_undoing && SelectedDice && SelectedDice->Mode == backgamon_dice::ActiveAndSelected &&
        !Active_Dices.empty())
        Active_Lines(SelectedDice->dice);
}

static std::vector<backgamon_dice*> liveDice(const std::vector<backgamon_dice*>& dice) {
    std::vector<backgamon_dice*> live;
    std::ranges::copy_if(dice, std::back_inserter(live), &backgamon_dice::IsLive);
    return live;
}

bool backgamon_dicemanager::hasChoice() const {
    const auto live = liveDice(Active_Dices);
    // Comparing the first two is enough, since unequal values come only from a roll with two dice.
    // 6 and 3 give a choice; 5 and 5 give none, however many are left.
    return live.size() >= 2 && live[0]->dice != live[1]->dice;
}

void backgamon_dicemanager::Select(backgamon_dice& die) {
    // The old selection is withdrawn first, so that no two active dice are selected at once.
    for (backgamon_dice* other : Active_Dices)
        if (other->Mode == backgamon_dice::ActiveAndSelected) other->SetDiceState(backgamon_dice::Active);
    die.SetDiceState(backgamon_dice::ActiveAndSelected);
}

void backgamon_dicemanager::Change_DiceSelect() {
    if (!canSwap() || backgamon_manager::head->Nut_Movementing) return;
    const auto live = liveDice(Active_Dices);
    // Takes the first live die unless it is the selected one, and then the second. canSwap() has
    // made sure that there are two. Select() also updates SelectedDice, which the next line reads.
    Select(*live[live[0] == SelectedDice ? 1 : 0]);
    Active_Lines(SelectedDice->dice);
}

// Course of the turn

void backgamon_dicemanager::EndUseDice(backgamon_line& target) {
    // Called on arrival, not at the start of a move. After 6 and 3 are rolled and the 6 is played,
    // the 3 is left and is checked anew; after the 3 the list is empty, and Done is offered.
    backgamon_manager* head = backgamon_manager::head;
    // The turn may have ended while the checker flew
    if (Record.empty()) return;
    // A later message may have selected another die by now
    backgamon_dice* spent = Record.back().PassDice;
    // CheckPass() knows a played move by this mode of its die.
    spent->SetDiceState(backgamon_dice::Useless);
    std::erase(Active_Dices, spent);
    // From now on block_badlines() does nothing, until CheckUndoActivity() finds the record empty
    // again.
    CheckDiceTest = false;
    if (target.Top()) target.Top()->MoveWithOutDice = false;
    if (target.HoldsHitNut()) {
        head->KillNut(target);
        set(Button_Done, false);
    }
    if (!Active_Dices.empty()) {
        set(Button_Undo, true);
        Check_Dice_Mode();
    } else {
        // Whether undo is offered depends on the record and on whose turn it is, while Done is
        // shown in any case.
        CheckUndoActivity();
        set(Button_Done, true);
        head->DeActiveLines();
    }
    target.Set_Nuts_At_Line();
    head->CheckEndGame();
    head->PlayBot();
    // Comes last, because the steps above may have shown the buttons during the opponent's turn.
    if (head->isOnline() && !head->isYourTurn()) HideTurnButtons();
}

// This can be ahead of head->turn, the side that the table still shows. CheckPass() reads a lost
// turn from that difference.
int backgamon_dicemanager::authoritysTurn() const {
    const backgamon_manager* head = backgamon_manager::head;
    return head->isOnline() ? head->network->Turn : head->server->turn;
}

void backgamon_dicemanager::CheckPass() {
    backgamon_manager* head = backgamon_manager::head;
    // A recorded move whose checker is still under way doesn't count, as its die is not yet
    // Useless.
    const bool hasPlayed = std::ranges::any_of(
        Record, [](const TurnMove& move) { return move.PassDice->Mode == backgamon_dice::Useless; });
    const int next = authoritysTurn();
    // The turn has not been passed on, or this user only watches. If the 6 was played and the 3
    // can't move, nothing live is left, and the player may finish or undo. With no move played, or
    // a live die left, nothing changes.
    if (Active_Dices.empty() || next == head->turn || (head->isOnline() && head->Veiwer)) {
        if (!hasPlayed || std::ranges::any_of(Active_Dices, &backgamon_dice::IsLive)) return;
        set(Button_Done, true);
        set(Button_Undo, true);
        head->DeActiveLines();
        return;
    }
    // A side that has played doesn't lose its turn here, even if the authority already names the
    // other side.
    if (hasPlayed) return;
    // Asked before SetTurn(), because the message is about the side that loses its turn.
    const bool isOwnLoss = head->isYourTurn();
    Active_Dices.clear();
    head->SetTurn(next);
    startRoutine(cantMove(isOwnLoss));
    ActiveBlueGlows({});
}

host::Routine backgamon_dicemanager::cantMove(bool isOwnLoss) {
    backgamon_manager* head = backgamon_manager::head;
    PassPanelTitle =
        isOwnLoss ? QStringLiteral("نمی توانید حرکت کنید") : QStringLiteral("حریف نمی تواند حرکت کند");
    Record.clear();
    head->PlaySound(head->Nochoice_sound);
    // Plain assignments, all announced by the one changed() below. Only the panel is taken back
    // after half a second; the title and the emptied record stay.
    Button_Undo = false;
    panelCantMove = true;
    emit changed();
    co_await host::seconds(0.5);
    set(panelCantMove, false);
}

void backgamon_dicemanager::DeActiveAllActiveDices() {
    // Marks before clearing, since the list is the only thing that tells which dice were still
    // unplayed.
    for (backgamon_dice* die : Active_Dices)
        die->SetDiceState(backgamon_dice::Useless);
    Active_Dices.clear();
}

void backgamon_dicemanager::ActiveBlueGlows(const std::vector<backgamon_nut*>& nuts) {
    // The old glow goes out before the list is replaced, or those checkers would keep it. One that
    // is in both lists ends up lit.
    for (backgamon_nut* nut : LastMovedNuts)
        nut->set(nut->BlueGlow, false);
    LastMovedNuts = nuts;
    for (backgamon_nut* nut : LastMovedNuts)
        nut->set(nut->BlueGlow, true);
}

bool backgamon_dicemanager::KillerNutMove_Activity(const backgamon_nut& nut, const backgamon_line& target) {
    // MyLine is read only for a killer, so just a killer needs to stand on a line.
    return !nut.Killer || (target.state != Backgamon::Win && target.line_Mode != nut.MyLine->line_Mode);
}

// Gives null for an index that no die has; performUndo() relies on this to reject such data.
backgamon_dice* backgamon_dicemanager::FindDice(int index) const {
    const auto found = std::ranges::find(Players_Dices, index, &backgamon_dice::index);
    return found == Players_Dices.end() ? nullptr : *found;
}
