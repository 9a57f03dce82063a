/*
 * Two adapters let the dice rule and the line rule work on a match through narrow interfaces. Each
 * holds nothing but a reference to the dice manager and reaches board, players and turn through
 * its head. The dice adapter starts the marking of lines with ActiveLines and can then ask whether
 * an occupied line is active; the line adapter sets those marks one by one.
 */
#pragma once

#include "BackgammonLogic_Activity.h"
#include "BackgamonLogic_DiceManager.h"

namespace gamelogic {

//! Shows the rules model to the dice rule.
class BackgamonLogicDiceActivityContext final : public IBackgammonDiceActivityContext {
public:
    explicit BackgamonLogicDiceActivityContext(BackgamonLogic_DiceManager& manager) : _diceManager(manager) {}

    BackgammonDicePlayState PlayerState() const override;
    int Turn() const override;
    int ActiveDiceCount() const override;
    // Here and in the three methods below, index runs from 0 to ActiveDiceCount() - 1.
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
    bool IsBoardTargetOpen(int boardIndex) const override;

private:
    const BackgamonLogic_Player& CurrentPlayer() const;
    BackgamonLogic::Nutmode MyMode() const;

    // Not owned: the manager has to outlive the context.
    BackgamonLogic_DiceManager& _diceManager;
};

//! Shows the rules model to the line rule.
class BackgamonLogicLineActivityContext final : public IBackgammonLineActivityContext {
public:
    explicit BackgamonLogicLineActivityContext(BackgamonLogic_DiceManager& manager) : _diceManager(manager) {}

    BackgammonDicePlayState PlayerState() const override;
    int Turn() const override;
    int BoardLineCount() const override;
    int GetBoardIndex(int slot) const override;
    int GetBoardNutCount(int slot) const override;
    bool IsBoardLineMine(int slot) const override;
    bool IsBoardLineNone(int slot) const override;
    bool IsBoardTopKiller(int slot) const override;
    void SetBoardLineActive(int slot, bool active) override;
    // Gives -1 for an index off the board, so test the result before using it as a slot.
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

private:
    // Refers to players[turn], so turn must be 0 or 1.
    const BackgamonLogic_Player& CurrentPlayer() const;
    BackgamonLogic::Nutmode MyMode() const;
    // Hands out a changeable line even from const methods; slot must be below BoardLineCount().
    BackgamonLogic_Line& BoardLine(int slot) const;

    BackgamonLogic_DiceManager& _diceManager;
};

} // namespace gamelogic
