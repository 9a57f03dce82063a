#include "Games/Backgammon/Panels/backgamon_StartTurn.h"

#include "Core/Records/Utility.h"
#include "GameLogic/Backgammon/BackgamonLogic.h"
#include "Games/Backgammon/Board/backgamon_NutCreator.h"
#include "Games/Backgammon/backgamon_manager.h"
#include "Games/Backgammon/backgamon_network.h"
#include "Games/Kit/Table.h"
#include "Host/Motion/Tween.h"

void backgamon_StartTurn::onCreated() {
    const backgamon_manager* head = backgamon_manager::head;
    change_Turn_Time = Utility::RandomNumber(4, 7);
    turn = head->IsOnline() ? head->turn : head->server->GetTurn();
}

void backgamon_StartTurn::onShown() { Table::logEvent(":SelectPlayer:Start"); }

double backgamon_StartTurn::_CalculatingTheWheelStandAngle(int FirstPlayerIndex) {
    const double part = host::systemRandom().unit();
    const double turns = 360. * Utility::RandomNumber(2, 4);
    if (FirstPlayerIndex == 0) return turns + 1 + 43 * part;
    if (FirstPlayerIndex == 1) return turns + 45 + 44 * part;
    return turns;
}

void backgamon_StartTurn::MoveWheel() {
    host::tween::value(this, m_angle, m_angle + _CalculatingTheWheelStandAngle(turn), 3,
                       [this](double angle) { set(m_angle, angle); })
        .ease(host::Ease::OutCirc)
        .onComplete([this] { startRoutine(start()); });
}

void backgamon_StartTurn::alternate(int side) {
    ++change_turn_Number;
    if (change_turn_Number >= change_Turn_Time && turn == side) startRoutine(start());
}

host::Routine backgamon_StartTurn::start() {
    backgamon_manager* head = backgamon_manager::head;
    head->PlaySound(head->StarterPlayer_sound);
    set(m_glow, turn);
    co_await host::seconds(0.5);
    head->set(head->turn, turn);
    if (head->IsOnline())
        head->network->SendReadyToServer();
    else
        showBoard(":Game:Offline:Start");
}

void backgamon_StartTurn::StartPlayWith1901() { showBoard(":Game:Online:Start"); }

void backgamon_StartTurn::showBoard(const char* event) {
    backgamon_manager* head = backgamon_manager::head;
    Table::logEvent(":SelectPlayer:End");
    Table::logEvent(event);
    head->Factor->startRoutine(head->Factor->StartFor());
    head->ShowGame();
    object()->setActive(false);
}
