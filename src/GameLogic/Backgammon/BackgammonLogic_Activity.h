#pragma once

namespace gamelogic {

//! Situation of the player to move.
enum class BackgammonDicePlayState : int {
    Dead = -1,   //!< it has a checker on the bar
    InBoard = 0, //!< its checkers are on their way
    Win = 1,     //!< all its checkers are on its home lines or borne off
};

//! What the dice rule sees of a game. Dice are addressed by their position among the dice in play.
class IBackgammonDiceActivityContext {
public:
    virtual ~IBackgammonDiceActivityContext() = default;
    virtual BackgammonDicePlayState PlayerState() const = 0;
    virtual int Turn() const = 0;
    virtual int ActiveDiceCount() const = 0;
    virtual int GetDiceValue(int index) const = 0;
    //! The die is playable and not selected.
    virtual bool IsDiceActive(int index) const = 0;
    virtual void SetDiceCanMove(int index, bool canMove) = 0;
    virtual void SelectDice(int index) = 0;
    //! Marks the lines that can move by that value.
    virtual void ActiveLines(int dice) = 0;
    virtual bool AnyOccupiedBoardLineActive() const = 0;
    virtual bool AnyOccupiedDeadLineActive() const = 0;
    //! Finds out whether the turn can go on; called when all dice have been marked.
    virtual void CheckPass() = 0;
    virtual int HomeLineCount() const = 0;
    virtual int GetHomeLineIndex(int index) const = 0;
    virtual int GetHomeLineNutCount(int index) const = 0;
    virtual bool IsHomeLineMine(int index) const = 0;
    virtual bool IsBoardTargetOpen(int boardIndex) const = 0;
};

//! What the line rule sees of a board. A slot is a position in the context's list of board lines, an index
//! the line's place on the board, 0..23; home slots are positions among the six home lines of the mover.
class IBackgammonLineActivityContext {
public:
    virtual ~IBackgammonLineActivityContext() = default;
    virtual BackgammonDicePlayState PlayerState() const = 0;
    virtual int Turn() const = 0;
    virtual int BoardLineCount() const = 0;
    virtual int GetBoardIndex(int slot) const = 0;
    virtual int GetBoardNutCount(int slot) const = 0;
    virtual bool IsBoardLineMine(int slot) const = 0;
    virtual bool IsBoardLineNone(int slot) const = 0;
    virtual bool IsBoardTopKiller(int slot) const = 0;
    virtual void SetBoardLineActive(int slot, bool active) = 0;
    //! -1 for every index off the board.
    virtual int FindBoardSlot(int index) const = 0;
    //! Also brings the colour of every board line up to date.
    virtual void DeactivateBoardLines() = 0;
    virtual int GetDeadLineIndex() const = 0;
    virtual void SetDeadLineActive(bool active) = 0;
    virtual int HomeLineCount() const = 0;
    virtual int GetHomeIndex(int slot) const = 0;
    virtual int GetHomeNutCount(int slot) const = 0;
    virtual bool IsHomeLineMine(int slot) const = 0;
    virtual bool IsHomeTopKiller(int slot) const = 0;
    virtual void SetHomeLineActive(int slot, bool active) = 0;
};

//! The line rule: marks the lines whose top checker may move by a die. The rules model and the board share
//! it. Stateless; the context must outlive it.
class BackgammonLogic_LinesActivity {
public:
    explicit BackgammonLogic_LinesActivity(IBackgammonLineActivityContext& context) : _context(context) {}

    void Active_Lines(int dice);

    void On_InBoard(int dice);
    void On_Dead(int dice);
    void On_Win(int dice);

    bool BoardTargetAllowsEntry(int targetSlot) const;
    bool WinTargetIsOpen(int targetSlot) const;
    //! A checker that hit on its own home lines may go on only to an empty line or onto a blot.
    static bool CanNutMove(bool topIsKiller, bool targetIsOff, bool targetIsMine);

private:
    int Direction() const { return _context.Turn() == 0 ? 1 : -1; }
    int OffIndex() const { return _context.Turn() == 0 ? 24 : -1; }
    int DistanceToOff(int index) const { return Direction() * (OffIndex() - index); }

    IBackgammonLineActivityContext& _context;
};

//! The dice rule: marks which dice in play can move a checker, selects the largest of them and asks for the
//! pass check. Shared like the line rule, and as stateless.
class BackgammonLogic_DicesActivity {
public:
    explicit BackgammonLogic_DicesActivity(IBackgammonDiceActivityContext& context) : _context(context) {}

    void Check_Dice_Mode();

    void On_InBoard();
    void On_Dead();
    void On_Win();
    //! Of equal dice the last one is taken.
    void SelectBiggestActiveDice();

private:
    IBackgammonDiceActivityContext& _context;
};

} // namespace gamelogic
