/*
 * Passes the user's requests to the server and turns its messages into calls on the board.
 * HandelData reads a message, takes its clock and closes the turn panel, then sets the pieces and
 * changes the turn, shows a roll or ends the game. The pieces are set before a roll is shown,
 * because the walk starts from where they stand.
 */
#include "Games/SnakesAndLadders/SnakeAndLaddersNetwork.h"

#include "Core/Records/GameResult.h"
#include "Games/Kit/Ranking.h"
#include "Games/SnakesAndLadders/SnakeAndLaddersManager.h"
#include "Games/SnakesAndLadders/SnakeAndLaddersTurnPanel.h"
#include "Logging/VelkLog.h"

#include <algorithm>

using snakes::manager;

void SnakeAndLaddersNetwork::SendReadyToServer() {
    // Viewers do not report ready; askForState itself makes no such check.
    if (!manager().isViewer()) askForState();
}

void SnakeAndLaddersNetwork::askForState() {
    sendReady(TodoEnum::SnakesAndLadders_ReadyFromClient, StateEnum::SnakesAndLadders_InGame);
}

void SnakeAndLaddersNetwork::SendDiceRequest() {
    if (manager().isViewer()) return;
    Action action{.RoomId = manager().room()->Id};
    action.ChairNumber = manager().ownPresent()->ChairNumber;
    action.Turn = manager().ownChair();
    send(TodoEnum::SnakesAndLadders_ActionTakeDiceFromClient, StateEnum::SnakesAndLadders_InGame, action);
}

void SnakeAndLaddersNetwork::HandelData(const ObjectForSend& message) {
    static constexpr TodoEnum known[] = {
        TodoEnum::SnakesAndLadders_ReadyFromClient,
        TodoEnum::SnakesAndLadders_StartGameFromServer,
        TodoEnum::SnakesAndLadders_ActionTakeDiceConfirmFromServer,
        TodoEnum::SnakesAndLadders_UserCantMoveFromClient,
        TodoEnum::SnakesAndLadders_EndGameFromServer,
    };
    Action action;
    TurnObject turnObject;
    // Unknown codes drop out before read() is tried, and a failed read ends here too, so the code
    // below works with a filled action and turn object.
    if (std::ranges::find(known, message.code()) == std::end(known) || !read(message, action, turnObject) ||
        message.code() == TodoEnum::SnakesAndLadders_ReadyFromClient)
        return;
    // Must come before ChangeTurn, which starts the clock online.
    takeClock(turnObject);
    VelkLog::Log(QStringLiteral("1111: StartTime:%1    TimeToPlay:%2")
                     .arg(QString::fromStdString(StartTime.toText()))
                     .arg(TimeToPlay));
    manager().turn_panel->Close();
    const int next = manager().seatOfChair(turnObject.chairNumber);

    switch (message.code()) {
    case TodoEnum::SnakesAndLadders_StartGameFromServer:
        SetRealPositionsplayers(action, -1);
        manager().ChangeTurn(next);
        break;
    case TodoEnum::SnakesAndLadders_ActionTakeDiceConfirmFromServer:
        VelkLog::Log(QStringLiteral("TurnObject  %1______action.Turn  %2").arg(next).arg(action.Turn));
        SetRealPositionsplayers(action, next);
        // The turn changes only at the end of this routine, unlike in the cases that have no roll
        // to show.
        m_show = startRoutine(ShowMove(action, next));
        break;
    case TodoEnum::SnakesAndLadders_UserCantMoveFromClient:
        SetRealPositionsplayers(action, next);
        manager().ChangeTurn(next);
        break;
    default: // the end
        SetRealPositionsplayers(action, -1);
        // An end without target cells counts as abandoned. showRoll then finds no roll either, and
        // the ranking opens at once.
        m_show = startRoutine(ShowEnd(
            action, Ranking::order(takeResults(message, action.TargetCellsIndex.isEmpty() ? Ending::Abandoned
                                                                                          : Ending::Played),
                                   manager())));
    }
}

//! The pieces as they stood before the roll. Who rolls next keeps their place, but for the first news.
void SnakeAndLaddersNetwork::SetRealPositionsplayers(const Action& action, int Turn) {
    // The exchange returns the former value and leaves true behind: the first call places all
    // pieces, later ones spare the seat in Turn.
    manager().PlacePieces(action.Players_Cell_Index, std::exchange(m_knowsBoard, true) ? Turn : -1);
}

static host::Routine showRoll(const SnakeAndLaddersNetwork::Action& action) {
    const auto& target = action.TargetCellsIndex;
    // Target cells of 4 and 17 show a 4 and lead to cell 17. An empty list gives 0 and -1, and
    // ShowMove returns at once on the 0.
    return manager().ShowMove(action.Turn, target.value(0, 0), target.value(1, -1));
}

// The action is taken by value because the routine goes on after HandelData has returned; showRoll
// may refer to this copy while it is awaited.
host::Routine SnakeAndLaddersNetwork::ShowMove(Action action, int next) {
    co_await showRoll(action);
    // ChangeTurn clears the die, so it waits until the roll has been seen.
    manager().ChangeTurn(next);
}

host::Routine SnakeAndLaddersNetwork::ShowEnd(Action action, QList<int> ranking) {
    co_await showRoll(action);
    manager().FinishGame(ranking);
}
