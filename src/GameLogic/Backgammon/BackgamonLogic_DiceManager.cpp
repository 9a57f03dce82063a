/*
 * Carries a turn from the roll to its end. Roll fills Active_Dices and StartPlay opens play;
 * MoveNut then picks a die, marks the lines and lets the source line move its checker, which comes
 * back here through Record_Events and EndUseDice. The history lists run in parallel, one entry a
 * move, so that ClickUndo can take back the latest one. A turn ends through ClickDone, or through
 * checkPass when no die can be played and none has been used.
 */
#include "BackgamonLogic_DiceManager.h"

#include "BackgamonLogicActivityContext.h"
#include "BackgamonLogicBot.h"
#include "BackgamonLogic_DiceBlockerInNextMove.h"

#include <algorithm>

namespace gamelogic {

using DiceMode = BackgamonLogic_Dice::DiceMode;
using Nutmode = BackgamonLogic::Nutmode;
using NutState = BackgamonLogic::NutState;
using PlayerState = BackgamonLogic_Player::PlayerState;

// -1 asks for a random value; another value is taken as given, without a range check.
int BackgamonLogic_Dice::GetDice(int DefultValue) {
    dice = DefultValue == -1 ? dice_manager->head->random.range(1, 7) : DefultValue;
    return dice;
}

// Other modes leave SelectedDice alone, which lets EndUseDice mark the die as useless and still
// find it for removal.
void BackgamonLogic_Dice::SetDiceState(DiceMode mode) {
    Mode = mode;
    if (mode == DiceMode::ActiveAndSelected) dice_manager->SelectedDice = this;
}

// blockedline is left out, since it points to lines of the old model.
std::unique_ptr<BackgamonLogic_Dice> BackgamonLogic_Dice::Copy(BackgamonLogic_DiceManager& newManager) const {
    auto copy = std::make_unique<BackgamonLogic_Dice>(index, newManager);
    copy->dice = dice;
    copy->Mode = Mode;
    copy->problem_mode = problem_mode;
    return copy;
}

// The activities are built on the contexts, so the contexts must be declared before them in the
// class.
BackgamonLogic_DiceManager::BackgamonLogic_DiceManager(BackgamonLogic& manager)
    : head(&manager), test_dice(std::make_unique<BackgamonLogic_DiceBlockerInNextMove>(*this, manager)),
      diceContext(std::make_unique<BackgamonLogicDiceActivityContext>(*this)),
      lineContext(std::make_unique<BackgamonLogicLineActivityContext>(*this)), _diceActivity(*diceContext),
      _lineActivity(*lineContext) {}

BackgamonLogic_DiceManager::~BackgamonLogic_DiceManager() = default;

// The returned pointer stays valid as the list grows, because each die has its own place on the
// heap.
BackgamonLogic_Dice* BackgamonLogic_DiceManager::Own(std::unique_ptr<BackgamonLogic_Dice> dice) {
    return ownedDice.emplace_back(std::move(dice)).get();
}

bool BackgamonLogic_DiceManager::ClickDice(int ChairNumber) {
    const auto [first, second] = RequestedDice ? RequestedDice() : std::pair(-1, -1);
    if (!Roll(ChairNumber, first, second)) return false;
    // Sent before play starts, because StartPlay may pass the turn or let a bot move. Two values
    // are enough: Roll derives the other two of a double.
    head->UpdateBotsLogic_ClickDice(ChairNumber, DiceValues[0], DiceValues[1]);
    StartPlay();
    return true;
}

bool BackgamonLogic_DiceManager::ClickDice(int ChairNumber, int FirstDice, int SecondDice) {
    if (!Roll(ChairNumber, FirstDice, SecondDice)) return false;
    StartPlay();
    return true;
}

// A refusal changes nothing. A roll of 3 and 5 leaves two active dice, while 4 and 4 gives four
// dice of 4, so the seat must own at least four.
bool BackgamonLogic_DiceManager::Roll(int ChairNumber, int FirstDice, int SecondDice) {
    if (!BackgamonLogic::IsSeat(ChairNumber) || ChairNumber != head->turn || !Active_Dices.empty())
        return false;
    head->LinesState_BeforNutMove = head->GetAllLinesData();
    CheckDiceTest = true;
    Active_Dices = DiceOf(ChairNumber);
    const int first = Active_Dices[0]->GetDice(FirstDice);
    const int second = Active_Dices[1]->GetDice(SecondDice);
    DiceValues = {first, second};
    if (first == second) {
        DiceValues.push_back(Active_Dices[2]->GetDice(first));
        DiceValues.push_back(Active_Dices[3]->GetDice(first));
    } else {
        Active_Dices.resize(2);
    }
    return true;
}

void BackgamonLogic_DiceManager::StartPlay() {
    head->CurrentPlayer().playerState = PlayerState::CanPlayNut;
    Check_Dice_Mode(); // may pass the turn at once
    if (head->FinishGame != -1) return;
    // The player is looked up again because the turn may have passed. checkPass empties
    // Active_Dices, so after a pass no bot is started here.
    BackgamonLogicBot* bot = head->CurrentPlayer()._AiBot.get();
    if (bot && std::ranges::any_of(Active_Dices, &BackgamonLogic_Dice::IsUsable)) bot->BestPlay(Active_Dices);
}

// Before the first mover is drawn there is nobody whose lines could be marked
void BackgamonLogic_DiceManager::Active_Lines(int dice, bool) {
    if (BackgamonLogic::IsSeat(head->turn)) _lineActivity.Active_Lines(dice);
}

void BackgamonLogic_DiceManager::Check_Dice_Mode(int) {
    if (BackgamonLogic::IsSeat(head->turn)) _diceActivity.Check_Dice_Mode();
}

// True means that no die has a move, but the turn changes hands only if none was used yet. After a
// move the player still has to confirm with ClickDone and may undo first. The lines stay marked
// for the last die tried.
bool BackgamonLogic_DiceManager::checkPass() {
    for (const BackgamonLogic_Dice* die : Active_Dices) {
        Active_Lines(die->dice);
        if (diceContext->AnyOccupiedBoardLineActive() || diceContext->AnyOccupiedDeadLineActive())
            return false;
    }
    if (std::ranges::find(PassDice, DiceMode::Useless, &BackgamonLogic_Dice::Mode) != PassDice.end())
        return true;

    head->ResetBotTimer = true;
    head->SetTurn();
    DiceCounters = 0;
    ClearEvents();
    Active_Dices.clear();
    return true;
}

// dice_index is the die's index, not its value. Even a refused move may change the selected die
// and the marked lines, but the snapshot is stored and the bots are told only after success.
bool BackgamonLogic_DiceManager::MoveNut(int dice_index, int LineIndex) {
    const auto die = std::ranges::find(Active_Dices, dice_index, &BackgamonLogic_Dice::index);
    if (die == Active_Dices.end()) {
        head->LogSystem(QStringLiteral("SelectedDice is Null DiceManager/MoveNut/[Input dice_index : %1 ]")
                            .arg(dice_index));
        return false;
    }
    auto linesBefore = head->GetAllLinesData();
    SelectedDice = *die;
    Active_Lines(SelectedDice->dice);

    BackgamonLogic_Line* bar = head->dead_lines[head->turn];
    const bool onBoard = LineIndex >= 0 && LineIndex < static_cast<int>(head->board_lines.size());
    // Off the board, the mover's own bar is the one place a checker may start from.
    if (!onBoard && LineIndex != bar->index) return false;
    BackgamonLogic_Line* source = onBoard ? head->board_lines[LineIndex] : bar;

    const bool moved = source->ClickBox(SelectedDice->dice);
    head->CurrentPlayer().SetState();
    if (!moved) return false;
    head->LinesState_BeforNutMove = std::move(linesBefore);
    head->UpdateBotsLogic_MoveNut(dice_index, LineIndex);
    return true;
}

// A move without a hit stores noNut, so that Front_Nut keeps the same length as Selected_Nut and
// the last entries belong to the same move.
void BackgamonLogic_DiceManager::Record_Events(BackgamonLogic_Line* pass_line,
                                               BackgamonLogic_Line* target_line,
                                               BackgamonLogic_Nut* selected_nut,
                                               BackgamonLogic_Nut* Front_nut, BackgamonLogic_Dice* dice) {
    if (pass_line) Pass_Line.push_back(pass_line);
    if (target_line) Front_Line.push_back(target_line);
    if (selected_nut) {
        Selected_Nut.push_back(selected_nut);
        Killers_Value.push_back(selected_nut->Killer);
    }
    if (Front_nut)
        Front_Nut.push_back(Front_nut);
    else if (selected_nut)
        Front_Nut.push_back(&noNut);
    if (dice) PassDice.push_back(dice);
}

void BackgamonLogic_DiceManager::ClearEvents() {
    Pass_Line.clear();
    Front_Line.clear();
    Selected_Nut.clear();
    Front_Nut.clear();
    PassDice.clear();
    // The leading false makes this list one longer than the others, so ClickUndo can still read
    // its last entry after taking back the first move.
    Killers_Value.assign(1, false);
}

void BackgamonLogic_DiceManager::EndUseDice(BackgamonLogic_Line& Targetline) {
    // Marked before the dice are checked again: a useless die in PassDice keeps checkPass from
    // handing over the turn in the middle of it.
    SelectedDice->SetDiceState(DiceMode::Useless);
    std::erase(Active_Dices, SelectedDice);
    if (BackgamonLogic_Nut* top = Targetline.Top()) top->MoveWithOutDice = false;
    CheckDiceTest = false;
    if (!Active_Dices.empty()) {
        Check_Dice_Mode();
        if (std::ranges::any_of(Active_Dices, &BackgamonLogic_Dice::IsUsable)) return;
    } else {
        head->DeActiveLines();
    }
    // Reached with no dice left or with none that can be used. ClickDone refuses until this state
    // is set.
    head->CurrentPlayer().playerState = PlayerState::CanClickDone;
}

BackgamonLogic_Undo_Data BackgamonLogic_DiceManager::ClickUndo() {
    if (Selected_Nut.empty()) return {};
    BackgamonLogic_Nut* nut = Selected_Nut.back();
    BackgamonLogic_Nut* hit = Front_Nut.back();
    BackgamonLogic_Line* source = Pass_Line.back();
    BackgamonLogic_Line* target = Front_Line.back();
    BackgamonLogic_Dice* die = PassDice.back();

    nut->ChangeLine(*source);
    // noNut has index -1 and stands on no line, so there is nothing to bring back from the bar.
    if (hit->Index != -1) hit->ChangeLine(*target);
    if (std::ranges::find(Active_Dices, die) == Active_Dices.end()) {
        die->SetDiceState(DiceMode::Active);
        // The die returns at the end: after playing the 3 of 3 and 5 and undoing it, the order is
        // 5, 3.
        Active_Dices.push_back(die);
    }
    source->Top()->Killer = false;
    head->SetPlayersStates();

    Selected_Nut.pop_back();
    Front_Nut.pop_back();
    Pass_Line.pop_back();
    Front_Line.pop_back();
    PassDice.pop_back();
    Killers_Value.pop_back();

    head->UpdateBotsLogic_ClickUndo();
    head->CurrentPlayer().playerState = PlayerState::CanPlayNut;
    // Read after the pop, so this is the flag of the move before, or the leading false.
    return {.Killer = Killers_Value.back(),
            .Active = true,
            .Nut_Index = nut->Index,
            .Deadnut_Index = hit->Index,
            .Pass_line_Index = source->index,
            .Front_line_Index = target->index,
            .Dice_Index = die->index};
}

bool BackgamonLogic_DiceManager::ClickDone(int chairnumber) {
    if (!BackgamonLogic::IsSeat(chairnumber) || chairnumber != head->turn ||
        head->CurrentPlayer().playerState != PlayerState::CanClickDone)
        return false;
    head->LinesState_BeforNutMove = head->GetAllLinesData();
    head->SetTurn();
    DiceCounters = 0;
    ClearEvents();
    for (BackgamonLogic_Dice* die : Active_Dices)
        die->SetDiceState(DiceMode::EndTurn);
    Active_Dices.clear();
    // The seat is passed on explicitly because SetTurn has already moved head->turn.
    head->UpdateBotsLogic_ClickDone(chairnumber);
    return true;
}

void BackgamonLogic_DiceManager::SetBiggestState(int dice) {
    biggest = false;
    if (!BackgamonLogic::IsSeat(head->turn)) return;
    const BackgamonLogic_Player& mover = head->CurrentPlayer();
    const int homeLines = static_cast<int>(mover.WinLine.size());
    for (int position = homeLines - 1; position >= std::max(dice - 1, 0); --position) {
        // Positions count from the edge where the mover bears off
        const int k = mover.mode == Nutmode::black ? position : homeLines - 1 - position;
        const BackgamonLogic_Line& line = *mover.WinLine[k];
        if (!line.nuts.empty() && line.nuts.front()->Mode == mover.mode) biggest = true;
    }
}

bool BackgamonLogic_DiceManager::SetBiggestStateForDices(const BackgamonLogic_Dice& dice) {
    SetBiggestState(dice.dice);
    return biggest;
}

// A killer may not enter the tray or join a line of its own colour, which leaves it empty lines
// and enemy ones. Whether the target is blocked is not tested here.
bool BackgamonLogic_DiceManager::KillerNutMove_Activity(const BackgamonLogic_Nut& nut,
                                                        const BackgamonLogic_Line& target_line) const {
    return !nut.Killer ||
           (target_line.state != NutState::Win && target_line.line_Mode != nut.MyLine->line_Mode);
}

// Each list gets dice of its own, so an active die in the copy is a different object from the
// seat's die with the same index. History and SelectedDice are not carried over.
std::unique_ptr<BackgamonLogic_DiceManager> BackgamonLogic_DiceManager::Copy(BackgamonLogic& newHead) const {
    auto copy = std::make_unique<BackgamonLogic_DiceManager>(newHead);
    const auto copyList = [&](const std::vector<BackgamonLogic_Dice*>& from,
                              std::vector<BackgamonLogic_Dice*>& to) {
        for (const BackgamonLogic_Dice* die : from)
            to.push_back(copy->Own(die->Copy(*copy)));
    };
    copyList(Player_0_Dice, copy->Player_0_Dice);
    copyList(Player_1_Dice, copy->Player_1_Dice);
    copyList(Active_Dices, copy->Active_Dices);
    copy->DiceValues = DiceValues;
    return copy;
}

} // namespace gamelogic
