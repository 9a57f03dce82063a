/*
 * Turns a nut's position into a point on the board and brings the nut to the position that a state
 * names, step by step in Move or at once in GetNutState. Positions below 0 are home, and those
 * from FirstGoal on are goals. Taps and sounds go through MenschManager::head, which must be set
 * by then.
 */
#include "Games/Mensch/MenschNut.h"

#include "Games/Mensch/MenschBoard.h"
#include "Games/Mensch/MenschManager.h"

static constexpr double StepTime = 0.25;
static constexpr int HomeTime = 350; // of a captured nut's way, in milliseconds

QPointF MenschNut::place() const {
    return Position < 0 ? MenschBoard::home(seat, index) : MenschBoard::path(seat, Position);
}

void MenschNut::OnClick() { MenschManager::head->ClickNut(*this); }

void MenschNut::onStep() { MenschManager::head->PlaySound(MenschManager::head->NutMove); }

static bool isGoal(int position) { return position >= gamelogic::MenschLogic::FirstGoal; }

host::Routine MenschNut::Move(const Data& NewData) {
    const int before = Position, target = NewData.My_Cell_PlayerList_Index;
    QList<int> steps;
    // From 3 to 6 the steps are 4, 5 and 6; a target at or behind the nut gives none.
    for (int next = Position + 1; next <= target; ++next)
        steps.append(next);
    co_await Walk(steps, StepTime);
    if (isGoal(target) && !isGoal(before)) MenschManager::head->PlaySound(MenschManager::head->NutWin);
}

void MenschNut::GetNutState(const Data& NewData) {
    const int target = NewData.My_Cell_PlayerList_Index;
    if (target == Position) return;
    MenschManager& head = *MenschManager::head;
    if (target < 0) head.PlaySound(head.NutKill);
    if (isGoal(target) && !isGoal(Position)) head.PlaySound(head.NutWin);
    PlaceAt(target, target < 0 ? HomeTime : 0);
}
