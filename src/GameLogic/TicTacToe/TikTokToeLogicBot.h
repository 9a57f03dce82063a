#pragma once

#include "TikTokToeLogic.h"

namespace gamelogic {

//! Plays one mark of tic-tac-toe: its first marks of a round at random, then the best cell of a short search.
class TikTokToeLogicBot {
public:
    //! `dificulty` is how many replies the search looks ahead after the bot's own mark.
    TikTokToeLogicBot(quint8 Mode, quint8 dificulty, Random& random);

    //! The cell that the bot chooses, given the board and the cells that both players hold, oldest first.
    //! The board needs an empty cell.
    quint8 Play(const QList<quint8>& Board, const QList<int>& playercells, const QList<int>& enemycells);

    const quint8 BotMoveMode;
    const quint8 Maximomdepth;
    quint8 RandomPlayTime = 1; //!< marks of its own that lie before it searches
    int MiniMaxnumber = 0;     //!< positions looked at by the last search

private:
    struct Position;

    quint8 PickCell(const QList<quint8>& CellsValue);
    void SetRandomNumber(const QList<quint8>& Board);
    int MiniMax(Position& position, int depth, bool isMaximom);
    int Checkwinner(const QList<quint8>& Board) const;

    Random& rnd;
};

} // namespace gamelogic
