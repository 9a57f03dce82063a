/*
 * Records the moves of a turn and takes them back or closes them. An undo, from the rules model
 * offline or from the server online, goes through performUndo(), which sends the moved checker
 * home at once and leaves two routines waiting: one returns the hit checker, the other makes the
 * die playable. m_undoing is set for that time and keeps a second undo from starting. Done passes
 * the turn on offline, and online only asks for it.
 */
#include "GameLogic/Backgammon/BackgamonLogic_DiceManager.h"
#include "Games/Backgammon/Board/backgamon_nut.h"
#include "Games/Backgammon/Dice/backgamon_dicemanager.h"
#include "Games/Backgammon/backgamon_manager.h"
#include "Games/Backgammon/backgamon_network.h"
#include "Logging/VelkLog.h"

#include <algorithm>

// The record of the turn's moves, undo and done

void backgamon_dicemanager::Record_Events(backgamon_line* pass_line, backgamon_line* target_line,
                                          backgamon_nut* selected_nut, backgamon_nut* Front_nut,
                                          backgamon_dice* dice) {
    Record.push_back({pass_line, target_line, selected_nut, Front_nut, dice});
}

void backgamon_dicemanager::CheckUndoActivity() {
    const backgamon_manager* head = backgamon_manager::head;
    // Only ever raises the flag: with no move left in the record, bad lines can be blocked again.
    CheckDiceTest |= Record.empty();
    // Moves made before a return to the game are not in Record, so UndoActivity can keep the
    // button on its own. In an online opponent's turn a button already shown is left as it is.
    if (Record.empty() && !UndoActivity)
        set(Button_Undo, false);
    else if (!head->isOnline() || head->isYourTurn())
        set(Button_Undo, true);
}

void backgamon_dicemanager::HideTurnButtons() {
    set(Button_Undo, false);
    set(Button_Done, false);
}

std::vector<backgamon_nut*> backgamon_dicemanager::MovedNuts() const {
    std::vector<backgamon_nut*> moved;
    for (const TurnMove& move : Record)
        moved.push_back(move.Selected_Nut);
    return moved;
}

void backgamon_dicemanager::Click_Undo() {
    backgamon_manager* head = backgamon_manager::head;
    if (head->Nut_Movementing || m_undoing) return;
    if (head->isOnline())
        head->network->SendUndoRequest();
    else
        performUndo(head->server->dice_manager->ClickUndo());
}

void backgamon_dicemanager::performUndo(const gamelogic::BackgamonLogic_Undo_Data& data) {
    backgamon_manager* head = backgamon_manager::head;
    if (!data.Active) return;
    const auto nutAt = [&](int index) {
        // An index outside the list gives null, which for the hit checker simply means that none
        // was hit.
        return index >= 0 && index < int(head->nuts.size()) ? head->nuts[index] : nullptr;
    };
    // Bars and trays share the indices -1 and 24: a checker returns to a bar and is taken from a tray
    const auto lineAt = [&](int index, const std::vector<backgamon_line*>& others) -> backgamon_line* {
        if (Backgamon::isBoardLine(index)) return head->lines[index];
        const auto found = std::ranges::find(others, index, &backgamon_line::index);
        return found == others.end() ? nullptr : *found;
    };
    backgamon_nut* moved = nutAt(data.Nut_Index);
    backgamon_nut* hit = nutAt(data.Deadnut_Index);
    backgamon_line* home = lineAt(data.Pass_line_Index, head->Die_lines);
    backgamon_line* left = lineAt(data.Front_line_Index, head->Win_lines);
    backgamon_dice* die = FindDice(data.Dice_Index);
    // Checked before anything is changed, so that data that doesn't fit leaves the table as it
    // was. A missing hit checker is no error.
    if (!moved || !home || !left || !die) {
        VelkLog::Error(QStringLiteral("[Backgammon] An undo names what is not on the board"));
        return;
    }

    head->PlaySound(head->Undo_sound);
    // Stays set until restoreDice() has seen all movement end.
    m_undoing = true;
    head->DeActiveLines();
    // returnHitNut() waits for this flag to fall, so it must be set before that routine starts.
    moved->MoveWithOutDice = true;
    moved->Killer = false;
    left->Remove(moved);
    home->nuts.push_back(moved);
    home->SetNutPositionsSpace();
    // The checker is already in the list, so its place is the last one: a line that held 2 now has
    // 3, and the place is 2.
    moved->Move(*home, int(home->nuts.size()) - 1);
    if (hit) {
        // Leaves its present line now, but joins the old one only after the moved checker has
        // landed.
        hit->MyLine->Remove(hit);
        startRoutine(returnHitNut(moved, hit, left));
    }
    // A die listed twice would be counted as two unplayed ones.
    if (std::ranges::find(Active_Dices, die) == Active_Dices.end()) Active_Dices.push_back(die);
    startRoutine(restoreDice(die));
    if (!Record.empty()) Record.pop_back();
    HideTurnButtons();
}

host::Routine backgamon_dicemanager::returnHitNut(backgamon_nut* moved, backgamon_nut* hit,
                                                  backgamon_line* line) {
    const auto hasArrived = [moved] { return !moved->MoveWithOutDice; };
    co_await host::until(hasArrived);
    line->nuts.push_back(hit);
    hit->MoveWithOutDice = true;
    // Place 0 relies on the line being empty once the moved checker has gone.
    hit->Move(*line, 0);
}

host::Routine backgamon_dicemanager::restoreDice(backgamon_dice* die) {
    co_await host::until([] { return !backgamon_manager::head->Nut_Movementing; });
    m_undoing = false;
    // With 6 and 3 rolled, taking back the 6 alone leaves two dice, and their playability is
    // worked out anew. If both were played and the 3 is taken back, it is the only one and is
    // selected directly.
    if (Active_Dices.size() >= 2) {
        die->SetDiceState(backgamon_dice::Active);
        Check_Dice_Mode();
    } else if (Active_Dices.size() == 1) {
        die->SetDiceState(backgamon_dice::ActiveAndSelected);
        Active_Lines(die->dice);
    }
    emit changed();
}

void backgamon_dicemanager::Click_Done() {
    backgamon_manager* head = backgamon_manager::head;
    if (head->isOnline()) {
        ActiveBlueGlows(MovedNuts());
        head->network->SendDoneRequest();
        return;
    }
    // If the rules refuse, nothing on the table changes.
    if (!head->server->dice_manager->ClickDone(head->turn)) return;
    Active_Dices.clear();
    // The glow is taken from Record, so it has to come before the record is cleared.
    ActiveBlueGlows(MovedNuts());
    head->SetTurn(head->server->turn);
    Record.clear();
    HideTurnButtons();
}
