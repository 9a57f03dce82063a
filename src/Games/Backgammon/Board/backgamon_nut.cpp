/*
 * Moves a checker's picture and keeps the values that depend on its line. A move of the game goes
 * from Move through the manager to a flight, whose end is reported to OnMoveComplete. PlaceAt and
 * SlideTo only tidy up and report nothing. The two kinds have separate handles, and a slide never
 * starts during a flight.
 */
#include "Games/Backgammon/Board/backgamon_nut.h"

#include "Games/Backgammon/Board/backgamon_line.h"
#include "Games/Backgammon/backgamon_manager.h"

static constexpr int FlyingHeight = 100;

QPointF backgamon_nut::cornerAt(QPointF slot) const {
    return slot - QPointF(object()->width() / 2, object()->height() / 2);
}

// The target's list must hold the checker already; only its own `MyLine` is changed here, which
// FlyTo reads later.
void backgamon_nut::Move(backgamon_line& target, int slot) {
    backgamon_manager* head = backgamon_manager::head;
    MyLine = &target;
    head->Nut_Movementing = true;
    head->_selected_nut = this;
    head->_target_position = target.SlotPosition(slot);
    head->MoveNut();
}

void backgamon_nut::FlyTo(QPointF slot) {
    object()->setZ(FlyingHeight);
    m_move = host::tween::move(object(), cornerAt(slot), backgamon_manager::head->TimeToFinishMoveNut)
                 .ease(host::Ease::InOutQuad)
                 .owner(this)
                 .onComplete([this, line = MyLine] {
                     // Cleared before the manager is told, so that a new flight begun from there
                     // keeps its handle.
                     m_move = {};
                     backgamon_manager::head->OnMoveComplete(line, this);
                 })
                 .start();
}

void backgamon_nut::PlaceAt(QPointF slot, int height) {
    m_move.kill();
    m_slide.kill();
    object()->setPosition(cornerAt(slot));
    object()->setZ(height);
}

void backgamon_nut::SlideTo(const backgamon_line& line, int slot, host::Ease ease) {
    if (MyLine != &line || IsMoving()) return;
    object()->setZ(FlyingHeight + slot);
    m_slide = host::tween::move(object(), cornerAt(line.SlotPosition(slot)), 0.2)
                  .ease(ease)
                  .owner(this)
                  .onComplete([this, slot] { object()->setZ(slot); })
                  .start();
}

void backgamon_nut::Stop() {
    m_move.kill();
    MoveWithOutDice = false;
}

void backgamon_nut::SetNutMode(bool active) {
    Active = active;
    // `Active` is kept for both sides, but the glow changes only in the user's own turn.
    if (backgamon_manager::head->isYourTurn()) set(Glow, active);
}

void backgamon_nut::SetScpaceValue() {
    if (!MyLine || MyLine->state == Backgamon::Win)
        ScpaceToWin = 0;
    else
        ScpaceToWin = Mode == Backgamon::black ? MyLine->index + 1 : Backgamon::Lines - MyLine->index;
}

void backgamon_nut::CheckKillerActivity() {
    const int index = MyLine->index;
    if (MyLine->state == Backgamon::InBoard && (Mode == Backgamon::white ? index >= 18 : index <= 5))
        Killer = true;
}
