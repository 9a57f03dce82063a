/*
 * Links a mark and its cell in both directions, and keeps the two in step when the mark moves or
 * returns to the hand.
 */
#include "Games/TicTacToe/TikTakToeItem.h"

#include "Games/TicTacToe/TikTokToeCell.h"
#include "Games/TicTacToe/TikTokToeManager.h"
#include "Games/TicTacToe/TikTokToePlayer.h"

int TikTakToeItem::cellIndex() const { return cell ? cell->index : -1; }

void TikTakToeItem::MoveToCell(TikTokToeCell& newCell, bool Moving) {
    // Another mark may have taken the cell since, and its link must stay.
    if (cell && cell->item == this) cell->item = nullptr;
    cell = &newCell;
    newCell.item = this;
    m_isMoving = Moving;
    emit changed();
    if (Moving) TikTokToeManager::head->ShowMove();
    player->SetReadyItemForMove(index);
}

void TikTakToeItem::Rest(bool Moving) {
    if (cell && cell->item == this) cell->item = nullptr;
    cell = nullptr;
    ReadyForMovement = true;
    m_isMoving = Moving;
    emit changed();
}
