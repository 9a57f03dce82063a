#pragma once

#include "Core/Records/Field.h"

namespace gamelogic {

//! What every tic-tac-toe message carries, in both directions. Marks, cells and lines are numbered as in the
//! rules model. Of the members, each message fills those that it needs.
struct TicTacToeAction {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(qint64, RoomId) = 0;
    FIELD(int, UserId) = 0;
    FIELD(std::optional<quint8>, ChairNumber);
    FIELD(std::optional<DateTime>, ActionDateTime);
    FIELD(quint8, CellIndex) = 0;
    FIELD(quint8, FinishMatch) = 0; //!< the mark that has just won a round, or 2
    FIELD(quint8, FinishGame) = 0;  //!< the mark that has won the game, or 2
    FIELD(quint8, Player1Score) = 0;
    FIELD(quint8, Player2Score) = 0;
    FIELD(QList<quint8>, Cells);
    FIELD(quint8, Turn) = 0;
    FIELD(quint8, WinArrow) = 0;
    FIELD(List<quint8>, Player1Cells); //!< cells held by O, oldest first
    FIELD(List<quint8>, Player2Cells); //!< cells held by X, oldest first
};

} // namespace gamelogic
