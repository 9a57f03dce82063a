/*
 * Fills the result panel after a round or a match, and leaves the room when the user goes back.
 * What it shows depends on who looks: a player reads won or lost, a viewer a neutral title.
 */
#include "Games/TicTacToe/Panels/TikTokToeVectory.h"

#include "Games/Kit/Table.h"
#include "Games/TicTacToe/TikTokToeManager.h"
#include "Games/TicTacToe/TikTokToeNetwork.h"
#include "Games/TicTacToe/TikTokToePlayer.h"

using Logic = gamelogic::TikTokToeLogic;

void TikTokToeVectory::EndGameState(int state) {
    TikTokToeManager& head = *TikTokToeManager::head;
    Table::logEvent(":Result:Start");
    Table::logEvent(head.isOnline() ? ":Game:Online:End" : ":Game:Offline:End");
    head.SetScores();
    m_isFinal = (head.isOnline() ? head.network->FinishGame : head.OfflineLogic->FinishGame) != Logic::none;
    // With an own chair of 0, state 1 is a loss and state 0 a win; a viewer never loses.
    m_isLost = !head.isViewer() && state != head.ownChair();
    m_face = head.userOn(head.isViewer() ? state : head.ownChair());
    if (head.isViewer())
        StateText = QStringLiteral("پایان بازی");
    else
        StateText = m_isLost ? QStringLiteral("شما باختید") : QStringLiteral("شما بردید");
    m_winner = state;
    emit changed();
    // An online round that doesn't end the match makes no sound here.
    if (m_isFinal)
        head.PlaySound(m_isLost ? head.Loos : head.Win);
    else if (!head.isOnline())
        head.PlaySound(head.Win_Round);
}

void TikTokToeVectory::BackToVelk() {
    Table::logEvent(":Result:End");
    TikTokToeManager::head->LeaveRoom();
}
