/*
 * Turns a touch on a line into a move of its top checker by the selected die, and lays out the
 * checkers of a line. RequestToClick gets the move approved, by the server online or by the local
 * game logic offline, and ClickBox then plays it on the board. ClickBox changes the lists of both
 * lines at once, while the checker's picture is still to fly.
 */
#include "Games/Backgammon/Board/backgamon_line.h"

#include "GameLogic/Backgammon/BackgamonLogic_DiceManager.h"
#include "Games/Backgammon/Board/backgamon_nut.h"
#include "Games/Backgammon/Dice/backgamon_dicemanager.h"
#include "Games/Backgammon/backgamon_manager.h"
#include "Games/Backgammon/backgamon_network.h"
#include "Games/Backgammon/backgamon_player.h"

void backgamon_line::RequestToClick() {
    backgamon_manager* head = backgamon_manager::head;
    const backgamon_dice* die = head->DiceManager->SelectedDice;
    if (head->Nut_Movementing || head->DiceManager->isUndoing() || !die || nuts.empty()) return;
    if (head->isOnline()) {
        // Nothing moves before the server says so
        if (head->isYourTurn() && Bottom()->Mode == head->turn)
            head->network->SendNutMoveRequest(index, Top()->Index, die->index);
        return;
    }
    // The logic moves first and may refuse; the board follows only when it agrees.
    if (!head->server->dice_manager->MoveNut(die->index, index)) return;
    ClickBox();
    head->GetPlayersStates();
}

void backgamon_line::ClickBox() {
    backgamon_manager* head = backgamon_manager::head;
    backgamon_dice* die = head->DiceManager->SelectedDice;
    if (nuts.empty() || head->Nut_Movementing || !die) return;
    // Must come before the mover leaves `nuts`, since switching off reaches only the checkers
    // still in the list.
    ActiveLine(false);
    const int step = line_Mode == Backgamon::black ? -die->dice : die->dice;
    const int landing = line_Mode == Backgamon::none ? 0 : index + step;

    backgamon_nut* mover = Top();
    backgamon_nut* hit = nullptr;
    backgamon_line* target = nullptr;
    if (Backgamon::isBoardLine(landing)) {
        target = head->lines[landing];
        if (target->nuts.size() == 1 && target->Bottom()->Mode != mover->Mode) hit = target->Bottom();
    } else {
        target = head->CurrentPlayer().Vectory_line;
    }
    // Read before the mover is added, so the size is its new place. On a hit it takes slot 0, over
    // the checker that it hits, and for now both are in the target's list.
    const int slot = hit ? 0 : int(target->nuts.size());
    head->PlaySound(head->movenut_sound);
    head->DiceManager->Button_Undo_Activity(false);

    target->nuts.push_back(mover);
    nuts.pop_back();
    SetNutPositionsSpace();
    Set_Nuts_At_Line();
    mover->Move(*target, slot);
    head->DiceManager->Record_Events(this, target, mover, hit, die);
}

void backgamon_line::ActiveLine(bool active) {
    if (Active != active) {
        Active = active;
        emit changed();
    }
    if (nuts.empty()) return;
    if (active)
        Top()->SetNutMode(true);
    else
        for (backgamon_nut* nut : nuts)
            nut->SetNutMode(false);
}

bool backgamon_line::isOffered() const { return isLit() && backgamon_manager::head->isYourTurn(); }

void backgamon_line::Set_Mode() {
    // A bar keeps the colour it was given, even while it is empty.
    if (state != Backgamon::Dead) set(line_Mode, nuts.empty() ? Backgamon::none : Bottom()->Mode);
}

bool backgamon_line::HoldsHitNut() const { return nuts.size() == 2 && nuts[0]->Mode != nuts[1]->Mode; }

QPointF backgamon_line::SlotPosition(int slot) const {
    return firstSlot + QPointF(0, direction * m_gap * slot);
}

// Up to four checkers lie 70 apart; more share 350 in whole numbers, so 5 get 70, 6 get 58 and 10
// get 35. With fewer than two the old gap stays.
void backgamon_line::SetNutPositionsSpace() {
    const int count = int(nuts.size());
    if (state == Backgamon::Win)
        m_gap = 39;
    else if (count >= 2)
        m_gap = count <= 4 ? 70 : 350 / count;
}

void backgamon_line::Set_Nuts_At_Line() {
    Set_Mode();
    SetNutPositionsSpace();
    // Checkers in flight are passed over, because PlaceAt would kill their flight.
    for (size_t slot = 0; slot < nuts.size(); ++slot)
        if (!nuts[slot]->IsMoving()) nuts[slot]->PlaceAt(SlotPosition(int(slot)), int(slot));
}

host::Routine backgamon_line::Set_Nuts_At_Line_WithTween() {
    // The copy keeps the loop valid if a checker leaves during a pause; SlideTo then ignores the
    // one that left.
    const auto checkers = nuts;
    SetNutPositionsSpace();
    for (size_t slot = 0; slot < checkers.size(); ++slot) {
        checkers[slot]->SlideTo(*this, int(slot), host::Ease::InBack);
        co_await host::seconds(0.1);
    }
    // Leaves the slides time to end before everything is set straight: 1.6 seconds for five
    // checkers.
    co_await host::seconds(0.3 * double(checkers.size()) + 0.1);
    Set_Nuts_At_Line();
}
