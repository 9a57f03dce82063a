/*
 * Turns the start wheel to the side that begins and opens the board afterwards. The side is fixed
 * in onCreated, so the wheel only displays a choice already made. When the animation is over,
 * begin hands the seat to the manager, and ShowBoard later shows the game and hides this panel.
 */
#include "Games/Backgammon/Panels/backgamon_StartTurn.h"

#include "Core/Records/Utility.h"
#include "Games/Backgammon/Board/backgamon_NutCreator.h"
#include "Games/Backgammon/backgamon_manager.h"
#include "Games/Kit/Table.h"
#include "Host/Random/SystemRandom.h"

void backgamon_StartTurn::onCreated() {
    backgamon_manager* head = backgamon_manager::head;
    table = head;
    restTime = 0.5;
    change_Turn_Time = Utility::RandomNumber(4, 7);
    turn = head->isOnline() ? head->starterSeat() : head->firstSeat();
}

void backgamon_StartTurn::onShown() {
    StartArrow::onShown();
    StartCircleRotation();
}

double backgamon_StartTurn::_CalculatingTheWheelStandAngle(int FirstPlayerIndex) {
    const double part = host::systemRandom().unit();
    const double turns = 360. * Utility::RandomNumber(2, 4);
    if (FirstPlayerIndex == 0) return turns + 1 + 43 * part;
    if (FirstPlayerIndex == 1) return turns + 45 + 44 * part;
    return turns;
}

void backgamon_StartTurn::MoveWheel() { TurnBy(_CalculatingTheWheelStandAngle(turn), turn, 3); }

void backgamon_StartTurn::alternate(int side) {
    ++change_turn_Number;
    // Enough steps alone don't end it: the highlight must also be on the chosen side.
    if (change_turn_Number >= change_Turn_Time && turn == side) Rest(turn);
}

void backgamon_StartTurn::begin(int seat) { backgamon_manager::head->begin(seat); }

void backgamon_StartTurn::ShowBoard(const char* event) {
    backgamon_manager* head = backgamon_manager::head;
    Table::logEvent(":SelectPlayer:End");
    Table::logEvent(event);
    head->Factor->StartNutsMovToitsParents();
    head->ShowGame();
    object()->setActive(false);
}
