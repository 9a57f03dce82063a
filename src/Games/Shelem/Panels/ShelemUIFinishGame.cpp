/*
 * Shows who won, with the matching sound and the winners' chairs first, until the user leaves the
 * table.
 */
#include "Games/Shelem/Panels/ShelemUIFinishGame.h"

#include "Games/Kit/Table.h"
#include "Games/Shelem/ShelemUIManager.h"

void ShelemUIFinishGame::ShowFhinishGame(gamelogic::ShelemLogic::State winState) {
    ShelemUIManager& head = *ShelemUIManager::Instance;
    // Team1Win gives 1, and any other state counts as a win for team 0.
    const int winner = winState == gamelogic::ShelemLogic::State::Team1Win;
    m_isWon = head.Owner()->team == winner;
    m_chairs = winner ? QList{1, 3, 0, 2} : QList{0, 2, 1, 3};
    head.PlaySound(m_isWon ? head.winGameSound : head.loseGameSound);
    object()->setActive(true);
    emit changed();
}

void ShelemUIFinishGame::BackToVelk() { Table::leave(this); }
