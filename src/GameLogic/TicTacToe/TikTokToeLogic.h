#pragma once

#include "GameLogic/Random.h"

#include <QList>

#include <array>
#include <memory>

namespace gamelogic {

class TikTokToeLogicBot;

struct TikTokToePlayerLogic {
    quint8 playermode;      //!< the player's mark
    QList<int> PlayerCells; //!< where its marks lie, oldest first
    quint8 Score = 0;
    quint8 ChairNumber = 0;
};

//! Tic-tac-toe with three marks a player: the fourth lifts the oldest off the board, so that a round always
//! ends with a line. Who first wins `WinRound` rounds wins the game.
//!
//! Cells are numbered 0 to 8, row by row. Used on one thread.
class TikTokToeLogic {
public:
    enum mode : quint8 { O = 0, X = 1, none = 2 };
    using Line = std::array<quint8, 3>;

    static constexpr quint8 NoLine = 10;
    static constexpr int MarksOfAPlayer = 3;
    //! A line's number is its place here.
    static constexpr std::array<Line, 8> winModles{
        {{0, 1, 2}, {3, 4, 5}, {6, 7, 8}, {0, 3, 6}, {1, 4, 7}, {2, 5, 8}, {0, 4, 8}, {2, 4, 6}}};

    //! `random` draws the first mover and the bot's choices, and must outlive the game.
    TikTokToeLogic(quint8 Round, Random& random);
    ~TikTokToeLogic();
    TikTokToeLogic(const TikTokToeLogic&) = delete;
    TikTokToeLogic& operator=(const TikTokToeLogic&) = delete;

    //! The mark to play; the first call draws it. No click is accepted before.
    quint8 GetStartTurn();
    //! Places the mark of the player to move and returns it, or `none` when the click is refused.
    quint8 GetCellClick(quint8 cellindex);
    void ChangeTurn();

    mode Turn = none;
    QList<quint8> Cells; //!< the nine cells, each a mark or `none`
    QList<TikTokToePlayerLogic> Players;
    quint8 FinishMatch = none; //!< who won the last round, until the next one's first mark
    quint8 FinishGame = none;  //!< who won the game
    quint8 MatchRound = 0;     //!< rounds played
    quint8 WinRound;
    quint8 Win_Arrow = NoLine;      //!< the line that won the last round; reset together with `FinishMatch`
    quint8 PassRoundArrow = NoLine; //!< the same, kept into the next round
    std::unique_ptr<TikTokToeLogicBot> bot;

private:
    void CreatePlayers();
    void AddCell(TikTokToePlayerLogic& player, int cell);
    quint8 CheckWinRound();
    quint8 CheckWinGame();
    void RestartRound();
    quint8 LikeSame(const Line& cells) const;

    Random& rnd;
};

} // namespace gamelogic
