/*
 * Compares the scene's board with the server's for a confirmed move, and rebuilds it only when
 * they disagree. The server's cells may show the board before or after that move, so both count as
 * equal. A rebuild takes all marks back, clears the cells and places the server's marks again,
 * oldest first, because marks are reused in that order.
 */
#include "Games/TicTacToe/TikTakToeReconnect.h"

#include "Games/TicTacToe/TikTokToeCell.h"
#include "Games/TicTacToe/TikTokToeManager.h"
#include "Games/TicTacToe/TikTokToePlayer.h"
#include "Logging/VelkLog.h"

using Logic = gamelogic::TikTokToeLogic;

static QString text(const QList<quint8>& cells) {
    QString all;
    for (const quint8 cell : cells)
        all += QString::number(cell);
    return all;
}

//! The scene's cells as they will be once the mark has been placed.
static QList<quint8> cellsAfter(int cellIndex, quint8 mark) {
    const TikTokToeManager& head = *TikTokToeManager::head;
    auto cells = head.cellsvalue();
    // `mark` is also the index of its player, so it must not be none.
    const auto& held = head.Players[mark]->playerCell;
    // A fourth mark lifts the oldest: with cells 4, 0, 8 held and a move to 2, cell 4 empties and
    // 2 is filled.
    if (held.size() == Logic::MarksOfAPlayer) cells[held.first()] = Logic::none;
    cells[cellIndex] = mark;
    return cells;
}

void TikTakToeReconnect::CheckAndReconnect(const QList<quint8>& cellsvalue, const QList<quint8>& Player0Cells,
                                           const QList<quint8>& Player1Cells, int cellIndex, quint8 mark) {
    _UpdateScores();
    _UpdateCells(cellsvalue, Player0Cells, Player1Cells, cellIndex, mark);
}

void TikTakToeReconnect::_UpdateScores() { TikTokToeManager::head->SetScores(); }

void TikTakToeReconnect::_UpdateCells(const QList<quint8>& cellsvalue, const QList<quint8>& Player0Cells,
                                      const QList<quint8>& Player1Cells, int cellIndex, quint8 mark) {
    const auto own = TikTokToeManager::head->cellsvalue();
    // If the target cell is already taken, the board is set anew even when it equals the server's,
    // so that the move finds its cell free.
    if (own[cellIndex] == Logic::none && (own == cellsvalue || cellsAfter(cellIndex, mark) == cellsvalue))
        return;
    VelkLog::Log(QStringLiteral("Server and table differ: %1 | %2").arg(text(cellsvalue), text(own)));
    SetBoard(Player0Cells, Player1Cells, false, cellIndex);
    VelkLog::Log(QStringLiteral("The table's cells now: %1").arg(text(TikTokToeManager::head->cellsvalue())));
}

void TikTakToeReconnect::SetBoard(const QList<quint8>& Player0Cells, const QList<quint8>& Player1Cells,
                                  bool Moving, int except) {
    TikTokToeManager& head = *TikTokToeManager::head;
    // Marks and cells are all reset before the first mark is placed, since a cell that counts as
    // clicked is passed over below.
    for (TikTokToePlayer* player : head.Players)
        player->TakeMarksBack(false);
    for (TikTokToeCell* cell : head.cells)
        cell->RestartCell();
    for (const quint8 mark : {Logic::O, Logic::X})
        for (const quint8 cell : mark == Logic::O ? Player0Cells : Player1Cells)
            if (cell < head.cells.size() && cell != except && !head.cells[cell]->clicked())
                head.cells[cell]->Getvalue(mark, Moving);
}
