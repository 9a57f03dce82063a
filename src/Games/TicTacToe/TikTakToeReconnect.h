#pragma once

#include <QList>

//! Brings the board back in line with the server's, after messages were missed.
class TikTakToeReconnect {
public:
    //! Scores, then cells, for a move that has been confirmed.
    static void CheckAndReconnect(const QList<quint8>& cellsvalue, const QList<quint8>& Player0Cells,
                                  const QList<quint8>& Player1Cells, int cellIndex, quint8 mark);
    static void _UpdateScores();
    //! `cellsvalue` and the players' cells are the server's, oldest
    //! first. When the scene's cells differ, they are set anew, except for `cellIndex`, which the move itself
    //! fills.
    static void _UpdateCells(const QList<quint8>& cellsvalue, const QList<quint8>& Player0Cells,
                             const QList<quint8>& Player1Cells, int cellIndex, quint8 mark);
    //! Sets the whole board anew.
    static void SetBoard(const QList<quint8>& Player0Cells, const QList<quint8>& Player1Cells, bool Moving,
                         int except = -1);
};
