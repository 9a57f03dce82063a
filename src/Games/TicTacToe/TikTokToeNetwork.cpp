#include "Games/TicTacToe/TikTokToeNetwork.h"

#include "Core/Records/Utility.h"
#include "Games/Kit/Table.h"
#include "Games/TicTacToe/Panels/TikTokToeStartTurn.h"
#include "Games/TicTacToe/Panels/TikTokToeVectory.h"
#include "Games/TicTacToe/TikTakToeReconnect.h"
#include "Games/TicTacToe/TikTokToeCell.h"
#include "Games/TicTacToe/TikTokToeManager.h"
#include "Host/Frame/DeviceTime.h"

#include <algorithm>

using Logic = gamelogic::TikTokToeLogic;

using tictactoe::manager;

static constexpr double AnswerPatienceSeconds = 5;

// Requests

void TikTokToeNetwork::SendReadyToServer() {
    if (!manager().isViewer()) sendReady(TodoEnum::TicTacToe_ReadyFromClient, StateEnum::TicTacToe_InGame);
}

void TikTokToeNetwork::SendAction(int chairnumber, int cell) {
    if (manager().isViewer()) return;
    if (!manager().cells[size_t(cell)]->clicked()) m_askedAt = host::unscaledNow(); // else nobody answers
    Action action{.RoomId = manager().room()->Id, .UserId = Table::ownUser()->Id};
    action.ChairNumber = quint8(chairnumber);
    action.ActionDateTime = DateTime::utcNow();
    action.CellIndex = quint8(cell);
    send(TodoEnum::TicTacToe_ActionFromClient, StateEnum::TicTacToe_InGame, action);
}

bool TikTokToeNetwork::isAsking() const {
    return m_askedAt && host::unscaledNow() - *m_askedAt < AnswerPatienceSeconds;
}

void TikTokToeNetwork::GetAllGameData() {
    send(TodoEnum::TicTacToe_UpdateGameState, StateEnum::TicTacToe_InGame,
         Action{.RoomId = manager().room()->Id});
}

// News

bool TikTokToeNetwork::isBusy() const { return manager().isMarkMoving || m_show.isRunning(); }

void TikTokToeNetwork::HandelData(const ObjectForSend& message) {
    static constexpr TodoEnum known[] = {
        TodoEnum::TicTacToe_ReadyFromClient,  TodoEnum::TicTacToe_StartGameFromServer,
        TodoEnum::TicTacToe_ActionFromClient, TodoEnum::TicTacToe_ActionConfirmFromServer,
        TodoEnum::TicTacToe_UpdateGameState,  TodoEnum::TicTacToe_EndGameFromServer,
    };
    Action action;
    TurnObject turnObject;
    if (std::ranges::find(known, message.code()) == std::end(known) || !read(message, action, turnObject))
        return;
    m_askedAt.reset();

    switch (message.code()) {
    case TodoEnum::TicTacToe_StartGameFromServer:
        takeClock(turnObject);
        if (action.FinishMatch == Logic::none) {
            manager().ChangeTurn();
        } else {
            takeState(action);
            ResiveAction(action, turn);
            m_show = startRoutine(StartGame(action.FinishMatch, action.WinArrow));
        }
        break;
    case TodoEnum::TicTacToe_ActionConfirmFromServer:
        takeClock(turnObject);
        takeState(action);
        ResiveAction(action, turn == Logic::O ? Logic::X : turn == Logic::X ? Logic::O : Logic::none);
        TikTakToeReconnect::_UpdateScores(); // also without a move: the first news of those who come back
        break;
    case TodoEnum::TicTacToe_UpdateGameState:
        takeClock(turnObject);
        takeState(action);
        UpdateGameData(action);
        break;
    case TodoEnum::TicTacToe_EndGameFromServer:
        takeResults(message, action.CellIndex < manager().cells.size() ? Ending::Played : Ending::Abandoned);
        FinishGame = action.FinishGame;
        Player_1_Score = action.Player1Score;
        Player_2_Score = action.Player2Score;
        ResiveAction(action, FinishGame);
        m_show = startRoutine(EndGame(action.WinArrow));
        break;
    default:
        return;
    }
    manager().TurnPanel->Close();
}

void TikTokToeNetwork::takeState(const Action& action) {
    turn = action.Turn;
    Player_1_Score = action.Player1Score;
    Player_2_Score = action.Player2Score;
}

void TikTokToeNetwork::ResiveAction(const Action& action, quint8 mark) {
    // A match that was given up ends without a move
    if (mark < Logic::none && action.CellIndex < manager().cells.size()) {
        TikTakToeReconnect::CheckAndReconnect(action.Cells, action.Player1Cells, action.Player2Cells,
                                              action.CellIndex, mark);
        manager().cells[action.CellIndex]->Getvalue(mark);
    }
    manager().ChangeTurn();
}

void TikTokToeNetwork::UpdateGameData(const Action& action) {
    TikTakToeReconnect::SetBoard(action.Player1Cells, action.Player2Cells, true);
    manager().SetScores();
    manager().ChangeTurn();
}

host::Routine TikTokToeNetwork::StartGame(int winner, int line) {
    manager().set(manager().TableBlocker, true);
    manager().startRoutine(manager().SetWinArrow(line, 1));
    co_await host::seconds(1);
    manager().vectory->EndGameState(winner);
    manager().vectory->object()->setActive(true);
    co_await host::seconds(2);
    manager().set(manager().TableBlocker, false);
    manager().RestartRound();
}

host::Routine TikTokToeNetwork::EndGame(int line) {
    manager().set(manager().TableBlocker, true);
    manager().startRoutine(manager().SetWinArrow(line, 1));
    co_await host::seconds(1);
    manager().vectory->EndGameState(FinishGame);
    manager().vectory->object()->setActive(true);
}
