/*
 * Looks one die ahead on a shadow copy of the board. For both orders of the first two dice, it
 * plays the first die from each marked line, asks whether the second could still move, and takes
 * the trial back. Lines that fail are noted on the first die as pointers to the real board, and
 * the dice are then graded by how many they have. Trials shift checker pointers between copied
 * lists and leave the checkers themselves unchanged.
 */
#include "BackgamonLogic_DiceBlockerInNextMove.h"

#include "BackgamonLogic_DiceManager.h"

#include <algorithm>

namespace gamelogic {

using Nutmode = BackgamonLogic::Nutmode;

namespace {

// The result may lie off the board, and a line without a colour counts upwards like white.
int landing(const BackgamonLogic_Line& line, int dice) {
    return line.line_Mode == Nutmode::black ? line.index - dice : line.index + dice;
}

bool isOpen(const BackgamonLogic_Line& target, Nutmode mode) {
    return target.line_Mode == mode || target.nuts.size() < 2;
}

} // namespace

BackgamonLogic_DiceBlockerInNextMove::BackgamonLogic_DiceBlockerInNextMove(
    BackgamonLogic_DiceManager& DiceManager, BackgamonLogic& Head)
    : dicemanager(DiceManager), head(Head) {}

BackgamonLogic_DiceBlockerInNextMove::~BackgamonLogic_DiceBlockerInNextMove() = default;

// The prototype is there because a line has no default constructor. The copied lists point to the
// real checkers, whose MyLine still names the real line.
void BackgamonLogic_DiceBlockerInNextMove::CopyBoardData() {
    // Renewed in place: activeline refers to these
    LinesCopy.resize(head.board_lines.size(), BackgamonLogic_Line(&dicemanager));
    std::ranges::transform(head.board_lines, LinesCopy.begin(), [](const auto* line) { return *line; });
}

void BackgamonLogic_DiceBlockerInNextMove::run_checkdice_inNextmove() {
    if (!BackgamonLogic::IsSeat(head.turn) ||
        head.CurrentPlayer().state != BackgamonLogic::NutState::InBoard ||
        dicemanager.Active_Dices.size() < 2)
        return;

    dices = dicemanager.Active_Dices;
    const auto mover = static_cast<Nutmode>(head.turn);
    for (int pass = 0; pass < 2; ++pass) {
        BackgamonLogic_Dice* first = dices[0];
        BackgamonLogic_Dice* second = dices[1];
        // Marks go on the real lines first, since the copy takes over their Active flags.
        dicemanager.Active_Lines(first->dice);
        CopyBoardData();
        activeline.clear();
        for (BackgamonLogic_Line& line : LinesCopy)
            if (line.Active && !line.nuts.empty()) activeline.push_back(&line);

        for (BackgamonLogic_Line* line : activeline) {
            // Worked out before the trial, which may empty the line and clear its colour: a lone
            // black checker on 7 with a 5 lands on 2, but afterwards the same call would give 12.
            const int target = landing(*line, first->dice);
            movenut(*line, first->dice);
            if (!check_board_lines_mode(mover, second->dice))
                first->blockedline.push_back(head.board_lines[line->index]);
            BackNut(LinesCopy[target], first->dice);
            CopyBoardData(); // the colours too
        }
        dices = {second, first};
    }
    block_lines_in_dices();
    if (dicemanager.SelectedDice) dicemanager.Active_Lines(dicemanager.SelectedDice->dice);
}

// Does nothing for an empty line or a landing off the board. A blot uncovered when a checker moves
// back keeps the mover's colour on its line, which is why the caller renews the copy after each
// trial.
void BackgamonLogic_DiceBlockerInNextMove::Shift(BackgamonLogic_Line& from, int targetIndex) {
    if (from.nuts.empty() || targetIndex < 0 || targetIndex >= static_cast<int>(LinesCopy.size())) return;
    BackgamonLogic_Line& target = LinesCopy[targetIndex];
    BackgamonLogic_Nut* nut = from.nuts.back();
    from.nuts.pop_back();
    target.nuts.push_back(nut);
    if (from.nuts.empty()) from.line_Mode = Nutmode::none;
    target.line_Mode = nut->Mode;
}

void BackgamonLogic_DiceBlockerInNextMove::movenut(BackgamonLogic_Line& clicked_line, int dice) {
    if (const BackgamonLogic_Nut* nut = clicked_line.Top())
        Shift(clicked_line, clicked_line.index + (nut->Mode == Nutmode::black ? -dice : dice));
}

void BackgamonLogic_DiceBlockerInNextMove::BackNut(BackgamonLogic_Line& target_line, int dice) {
    if (const BackgamonLogic_Nut* nut = target_line.Top())
        Shift(target_line, target_line.index + (nut->Mode == Nutmode::black ? dice : -dice));
}

// The top checker decides, so an enemy blot lying under a tried move does not count as a checker
// that can move.
bool BackgamonLogic_DiceBlockerInNextMove::check_board_lines_mode(Nutmode turn, int dice) const {
    return std::ranges::any_of(LinesCopy, [&](const BackgamonLogic_Line& line) {
        return line.Top() && line.Top()->Mode == turn && CheckCanMoveInAffter(line, dice);
    });
}

bool BackgamonLogic_DiceBlockerInNextMove::CheckCanMoveInAffter(const BackgamonLogic_Line& line,
                                                                int dice) const {
    const int target = landing(line, dice);
    return target >= 0 && target < static_cast<int>(LinesCopy.size()) &&
           isOpen(LinesCopy[target], line.line_Mode);
}

void BackgamonLogic_DiceBlockerInNextMove::block_lines_in_dices() {
    for (BackgamonLogic_Dice* die : dices)
        die->Check_Problem_Mode();
    const auto isFull = [](const BackgamonLogic_Dice* die) {
        return die->problem_mode == BackgamonLogic_Dice::DiceProblem::Full_Problem;
    };
    // With both dice graded full, the marks are left as they are instead of being taken from the
    // blocked lines.
    if (dices.size() >= 2 && isFull(dices[0]) && isFull(dices[1])) return;
    if (dicemanager.SelectedDice) dicemanager.SelectedDice->block_badlines();
}

void BackgamonLogic_DiceBlockerInNextMove::CheckSingleLineActivity(BackgamonLogic_Line& line, int dice) {
    const int target = landing(line, dice);
    line.ActiveLine(target >= 0 && target < static_cast<int>(head.board_lines.size()) &&
                    isOpen(*head.board_lines[target], line.line_Mode));
}

// Two blocked lines against five active ones are a little problem, five against five a full one.
// Zero is tested first, so that no blocked and no active lines do not count as full.
void BackgamonLogic_Dice::Check_Problem_Mode() {
    const auto blocked = static_cast<std::ptrdiff_t>(blockedline.size());
    const auto active =
        std::ranges::count(dice_manager->head->board_lines, true, &BackgamonLogic_Line::Active);
    if (blocked == 0)
        problem_mode = DiceProblem::No_Problem;
    else if (blocked < active)
        problem_mode = DiceProblem::little_Problem;
    else if (blocked == active)
        problem_mode = DiceProblem::Full_Problem;
}

// CheckDiceTest is set by a roll and cleared once a die is used, so lines are withheld before the
// first move of a turn at most.
void BackgamonLogic_Dice::block_badlines() {
    if (!dice_manager->CheckDiceTest) return;
    for (BackgamonLogic_Line* line : blockedline)
        line->ActiveLine(false);
}

} // namespace gamelogic
