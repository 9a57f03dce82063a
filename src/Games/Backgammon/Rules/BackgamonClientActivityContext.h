/*
 * Declares the two adapters through which the shared activity rules work on the client's table.
 * The rules see only numbers and flags, and orders such as lighting a line or selecting a die come
 * back through the same interface. The dice adapter needs a dice manager for its list of active
 * dice, while the line adapter has no members and goes through the current table.
 */
#pragma once

#include "GameLogic/Backgammon/BackgammonLogic_Activity.h"

class backgamon_dicemanager;
class backgamon_manager;
class backgamon_player;

//! The table as the shared dice rule sees it. Nothing is kept: each question reads the table.
class BackgamonClientDiceActivityContext final : public gamelogic::IBackgammonDiceActivityContext {
public:
    explicit BackgamonClientDiceActivityContext(backgamon_dicemanager& diceManager)
        : _diceManager(diceManager) {}

    gamelogic::BackgammonDicePlayState PlayerState() const override;
    int Turn() const override;
    int ActiveDiceCount() const override;
    // The position must be below ActiveDiceCount; there is no check.
    int GetDiceValue(int index) const override;
    bool IsDiceActive(int index) const override;
    void SetDiceCanMove(int index, bool canMove) override;
    void SelectDice(int index) override;
    void ActiveLines(int dice) override;
    bool AnyOccupiedBoardLineActive() const override;
    bool AnyOccupiedDeadLineActive() const override;
    void CheckPass() override;
    int HomeLineCount() const override;
    int GetHomeLineIndex(int index) const override;
    int GetHomeLineNutCount(int index) const override;
    bool IsHomeLineMine(int index) const override;
    // Takes a board index from 0 to 23, so targets past the edge have to be sorted out beforehand.
    bool IsBoardTargetOpen(int boardIndex) const override;

private:
    // Held by reference, so the dice manager must outlive this object.
    backgamon_dicemanager& _diceManager;
};

//! The same for the shared line rule.
class BackgamonClientLineActivityContext final : public gamelogic::IBackgammonLineActivityContext {
public:
    gamelogic::BackgammonDicePlayState PlayerState() const override;
    int Turn() const override;
    int BoardLineCount() const override;
    int GetBoardIndex(int slot) const override;
    int GetBoardNutCount(int slot) const override;
    bool IsBoardLineMine(int slot) const override;
    bool IsBoardLineNone(int slot) const override;
    bool IsBoardTopKiller(int slot) const override;
    void SetBoardLineActive(int slot, bool active) override;
    // Gives -1 for an index that is not on the board; test for it before using the result as a
    // slot.
    int FindBoardSlot(int index) const override;
    void DeactivateBoardLines() override;
    int GetDeadLineIndex() const override;
    void SetDeadLineActive(bool active) override;
    int HomeLineCount() const override;
    int GetHomeIndex(int slot) const override;
    int GetHomeNutCount(int slot) const override;
    bool IsHomeLineMine(int slot) const override;
    bool IsHomeTopKiller(int slot) const override;
    void SetHomeLineActive(int slot, bool active) override;
};
