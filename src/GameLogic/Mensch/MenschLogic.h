#pragma once

#include "MenschAction.h"

#include "GameLogic/Random.h"

#include <deque>
#include <memory>
#include <vector>

namespace gamelogic {

class MenschLogic;
class MenschLogicBot;
class MenschLogicNut;
class MenschLogicPlayer;

class MenschLogicCell {
public:
    //! Puts a nut here; the nut that stood here goes home.
    void SitNut(MenschLogicNut& nut);

    int index = 0;    //!< for display: goal and home cells repeat numbers of board cells
    bool win = false; //!< a goal cell
    MenschLogicNut* MyNut = nullptr;
};

class MenschLogicNut {
public:
    //! Marks whether the nut may move with a roll, and tells it.
    bool PermissionToMove(int roll);
    //! Moves by the current roll and ends it; does nothing unless the nut may move.
    void Move();
    void Die();

    //! Position on the seat's path, -1 at home.
    int Position() const;
    //! Position that a roll leads to, whether allowed or not.
    int Landing(int roll) const { return inBoard ? Position() + roll : 0; }

    int Dice = 0;       //!< how far it may move now: 6 to enter, 0 when it may not
    int Nutindex = 0;   //!< 0 to 3 within its seat
    int List_Index = 0; //!< its number among all nuts
    bool inBoard = false;
    bool CanMove = false;
    bool Win = false; //!< stands on a goal cell
    MenschLogicCell* DefultCell = nullptr;
    MenschLogicCell* My_Cell = nullptr;
    MenschLogicPlayer* Myplayer = nullptr;
};

class MenschLogicPlayer {
public:
    //! Marks the nuts that may move with a roll; tells whether any may.
    bool CanPlayerMove(int Dice);
    void DeActiveNuts();
    //! Counts the nuts on goal cells; with all of them there, ranks the players.
    bool CheckFinishGame();

    int index = 0;
    int Nut_Win_Number = 0;
    int CantMoveTime = 0; //!< widens the range of the next roll, so that a six becomes more likely
    MenschLogic* head = nullptr;
    MenschLogicCell* DefultCell = nullptr;
    std::vector<MenschLogicNut*> Nuts;
    std::vector<MenschLogicCell*> Nuts_Path; //!< 37 board cells, then the goal cells
    std::vector<MenschLogicCell*> Win_Path;

private:
    void CantMoveTimeContor(bool CanMove);
};

//! Mensch: four nuts a seat, in with a six, once round the board and exactly into the goal, captures on the
//! way.
//!
//! The board has 40 cells. Seat p starts on cell 10p and never enters the start cells of the others. Used on
//! one thread.
class MenschLogic {
public:
    static constexpr int BoardCells = 40;
    static constexpr int MaximumPlayers = 4;
    static constexpr int NutsOfAPlayer = 4;
    static constexpr int PathCells = 41;
    static constexpr int FirstGoal = PathCells - NutsOfAPlayer; //!< path position of the first goal cell

    //! A game for 1 to 4 seats. `random` draws the first turn and the rolls, and must outlive the game.
    MenschLogic(int playerNumbers, Random& random);
    ~MenschLogic();
    MenschLogic(const MenschLogic&) = delete;
    MenschLogic& operator=(const MenschLogic&) = delete;

    //! The seat to play; the first call draws it. No roll is accepted before.
    int GetTurn();
    //! Rolls for the seat to play, and passes its turn when no nut may move. Returns the roll: 0 for any
    //! other seat, the pending one until it has been played.
    int TakeDice(int PlayerIndex);
    //! Ends the current roll. A six keeps the turn.
    void NextPlayerTurn();
    QList<MenschLogicNut_DataForSend> GetNutsData(const std::vector<MenschLogicNut*>& NutsData) const;

    int Turn = -1;
    int Dice = 0; //!< the pending roll
    int Winner_Chairnumber = -1;
    bool FinishGame = false;
    std::vector<MenschLogicCell*> Cells;     //!< the board cells
    std::vector<MenschLogicPlayer*> players; //!< in seat order; in ranking order once the game is over
    std::vector<MenschLogicNut*> Nuts;       //!< seat by seat
    std::vector<std::unique_ptr<MenschLogicBot>> PlayerBots; //!< by seat

private:
    void CreateCells(int value);
    void CreatePlayersAndNuts(int value);
    void FillPlayers_Nuts_Path();
    void CreateBots();
    MenschLogicCell* NewCell(int index, bool win = false);

    // Deques: everything else refers to their elements
    std::deque<MenschLogicCell> allCells;
    std::deque<MenschLogicPlayer> seats;
    std::deque<MenschLogicNut> allNuts;
    Random& rnd;
};

} // namespace gamelogic
