/*
 * Shows who has won and leads the user out. Each way of learning the result, from the own team's
 * rounds or from the server's list, ends in show() with the winning team as 1 or 2. It sets the
 * order of the chairs, lets the panel grow and plays the sound. BackToVelk() leaves at once
 * offline, while online it asks the server first and waits a limited time.
 */
#include "Games/Hokm/Panels/HokmeVectoryPanel.h"

#include "Core/App/VelkManager.h"
#include "GameLogic/Hokm/HokmeLogic.h"
#include "Games/Hokm/HokmeManager.h"
#include "Games/Hokm/HokmeNetwork.h"
#include "Games/Hokm/HokmeTable.h"
#include "Games/Kit/Table.h"
#include "Host/Motion/Tween.h"
#include "Network/Socket/Services/SocketController.h"

#include <algorithm>

using gamelogic::HokmeLogic;

//! How long the server has to answer that the user may leave, in seconds.
static constexpr double LeaveLimit = 5;

using hokm::manager;

void HokmeVectoryPanel::FillWinPanel(GameResult::State result) {
    // A chair below 0 counts as chair 0. Teams are 1 and 2, so 3 - own is the other one.
    const int own = HokmeLogic::TeamOf(std::max(0, manager().ownChair()));
    show(result == GameResult::State::Win ? own : 3 - own);
}

void HokmeVectoryPanel::FillWinPanel(const QList<GameResult>& results) {
    const auto winner = std::ranges::find(results, GameResult::State::Win, &GameResult::GameState);
    // The winner's chair may be missing; then the rounds decide, and a tie goes to team 1.
    if (winner != results.end() && winner->ChairNumber) return show(HokmeLogic::TeamOf(*winner->ChairNumber));
    const HokmeNetwork& network = *manager().network;
    show(network.team_1_round >= network.team_2_round ? 1 : 2);
}

void HokmeVectoryPanel::SortingPlayersWithChairNumber(const QStringList& Names) {
    set(PlayerName, Names);
    // The table keeps the own team's rounds in team_1_round whatever the user's chair is, so this
    // compares the own score.
    const bool isWon = manager().table->team_1_round >= manager().rounds();
    FillWinPanel(isWon ? GameResult::State::Win : GameResult::State::Lose);
}

void HokmeVectoryPanel::show(int winningTeam) {
    // The first result stays: while the panel is open, later calls change nothing and log nothing.
    if (object()->activeSelf()) return;
    Table::logEvent(manager().isOnline() ? ":Game:Online:End" : ":Game:Offline:End");
    m_isWon = !manager().isViewer() && HokmeLogic::TeamOf(manager().ownChair()) == winningTeam;
    const int first = winningTeam - 1;
    // Winners first, then losers: team 1 gives 0, 2, 1, 3 and team 2 gives 1, 3, 0, 2.
    m_chairs = {first, first + 2, 1 - first, 3 - first};
    emit changed();
    // Set before the panel is activated, so that it doesn't flash up in full size before growing.
    object()->setScale(0);
    object()->setActive(true);
    host::tween::scale(object(), 1, 0.3).ease(host::Ease::OutBack);
    SetResultIcon();
}

void HokmeVectoryPanel::SetResultIcon() {
    if (!manager().isViewer()) manager().PlaySound(m_isWon ? manager().Win : manager().Loos);
}

void HokmeVectoryPanel::BackToVelk() {
    if (!manager().isOnline()) {
        Table::logEvent(":Game:Offline:Quit"); // first: the lobby forgets the game
        Table::leave(this);
        return;
    }
    const auto& requests = VelkManager::Instance()->socketController;
    if (requests && manager().isViewer())
        requests->ExitRoomAsViewer(manager().room());
    else if (requests)
        requests->ExitRoom(manager().room());
    // The server's answer leads back. Without one the user isn't kept here.
    startRoutine([this]() -> host::Routine {
        // Counts even when there was no controller to send the request.
        co_await host::realSeconds(LeaveLimit);
        Table::leave(this);
    });
}
