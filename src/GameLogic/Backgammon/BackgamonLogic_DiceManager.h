#pragma once

#include "BackgammonLogic_Activity.h"
#include "BackgamonLogic_Board.h"
#include "BackgamonLogic_Undo_Data.h"

#include <functional>
#include <utility>

namespace gamelogic {

class BackgamonLogic_DiceBlockerInNextMove;
class BackgamonLogic_DiceManager;
class BackgamonLogicDiceActivityContext;
class BackgamonLogicLineActivityContext;

//! One die of a seat.
class BackgamonLogic_Dice {
public:
    enum class DiceMode : int {
        CantMove = -1,         //!< in play, no legal move at present
        Active = 0,            //!< playable
        ActiveAndSelected = 1, //!< playable and selected
        Useless = 2,           //!< spent this turn
        EndTurn = 3,           //!< not in play
    };
    enum class DiceProblem : int { No_Problem = 0, little_Problem = 1, Full_Problem = 2 };

    BackgamonLogic_Dice(int dice_index, BackgamonLogic_DiceManager& manager)
        : dice_manager(&manager), index(dice_index) {}

    //! Takes the given value, or a random one for -1, and returns it.
    int GetDice(int DefultValue = -1);
    void SetDiceState(DiceMode mode);
    //! Playable, selected or not.
    bool IsUsable() const { return Mode == DiceMode::Active || Mode == DiceMode::ActiveAndSelected; }

    //! Grades the die by how many of its legal lines are blocked.
    void Check_Problem_Mode();
    //! Makes its blocked lines inactive, unless a die has been spent this turn.
    void block_badlines();

    //! A copy for another engine, without the blocked lines.
    std::unique_ptr<BackgamonLogic_Dice> Copy(BackgamonLogic_DiceManager& newManager) const;

    DiceMode Mode = DiceMode::EndTurn;
    DiceProblem problem_mode = DiceProblem::No_Problem;
    BackgamonLogic_DiceManager* dice_manager;
    std::vector<BackgamonLogic_Line*> blockedline;
    int index; //!< 0..3 for seat 0, 4..7 for seat 1; names the die in moves, undo records and on the wire
    int dice = 0;
};

//! Runs the turns of a match: roll, moves, undo, and done, or the pass when no die can be played.
//!
//! A turn is one ClickDice, any number of MoveNut and ClickUndo, then ClickDone. Every die with a legal move
//! may be played, in any order: playing as many as possible, or the larger one, is not demanded here.
class BackgamonLogic_DiceManager {
public:
    explicit BackgamonLogic_DiceManager(BackgamonLogic& manager);
    ~BackgamonLogic_DiceManager();
    BackgamonLogic_DiceManager(const BackgamonLogic_DiceManager&) = delete;
    BackgamonLogic_DiceManager& operator=(const BackgamonLogic_DiceManager&) = delete;

    //! Rolls for the seat to move, with the values that RequestedDice asks for, and lets the seat's bot
    //! choose its play.
    bool ClickDice(int ChairNumber);
    //! Rolls the given values; -1 stands for a random one. Does not reach the simulation copies of the bots.
    bool ClickDice(int ChairNumber, int FirstDice, int SecondDice);
    //! Moves the top checker of a line (0..23, or the mover's bar: -1 white, 24 black) by the die of that
    //! index.
    bool MoveNut(int dice_index, int LineIndex);
    BackgamonLogic_Undo_Data ClickUndo();
    bool ClickDone(int chairnumber);

    //! Marks the lines that may move by that value. `test` is not used.
    void Active_Lines(int dice, bool test = true);
    //! Marks the rolled dice as playable or not. The argument is not used.
    void Check_Dice_Mode(int DiceNumbers = 0);
    //! True when no die can be played; passes the turn when none has been this turn.
    bool checkPass();

    // Steps of a move
    void EndUseDice(BackgamonLogic_Line& Targetline);
    void Record_Events(BackgamonLogic_Line* pass_line, BackgamonLogic_Line* target_line,
                       BackgamonLogic_Nut* selected_nut, BackgamonLogic_Nut* Front_nut,
                       BackgamonLogic_Dice* dice);
    //! Forgets the moves of the turn: nothing is left to undo.
    void ClearEvents();

    // Questions about the position, for callers outside the course of a turn
    //! Whether the mover has a checker on a home line at least that value away from bearing off.
    bool SetBiggestStateForDices(const BackgamonLogic_Dice& dice);
    void SetBiggestState(int dice);
    bool KillerNutMove_Activity(const BackgamonLogic_Nut& nut, const BackgamonLogic_Line& target_line) const;

    std::unique_ptr<BackgamonLogic_DiceManager> Copy(BackgamonLogic& newHead) const;

    //! The four dice of a seat.
    std::vector<BackgamonLogic_Dice*>& DiceOf(int seat) { return seat == 1 ? Player_1_Dice : Player_0_Dice; }
    BackgamonLogic_Dice* Own(std::unique_ptr<BackgamonLogic_Dice> dice);

    std::vector<BackgamonLogic_Dice*> Player_0_Dice;
    std::vector<BackgamonLogic_Dice*> Player_1_Dice;
    std::vector<BackgamonLogic_Dice*> Active_Dices; //!< rolled and not yet spent
    std::vector<int> DiceValues;                    //!< of the current roll: two, or four on a double
    BackgamonLogic* head;
    std::unique_ptr<BackgamonLogic_DiceBlockerInNextMove> test_dice;
    BackgamonLogic_Dice* SelectedDice = nullptr;

    // The moves of the turn, an entry each
    std::vector<BackgamonLogic_Line*> Pass_Line;  //!< left
    std::vector<BackgamonLogic_Line*> Front_Line; //!< reached
    std::vector<BackgamonLogic_Nut*> Selected_Nut;
    std::vector<BackgamonLogic_Nut*> Front_Nut; //!< hit, or a placeholder with Index -1
    std::vector<BackgamonLogic_Dice*> PassDice;
    std::vector<bool> Killers_Value{false}; //!< false, then the moved checker's Killer after each move

    int DiceCounters = 0;
    bool biggest = false;
    bool CheckDiceTest = true; //!< no die has been spent since the roll

    //! The values wanted for the next roll, -1 for a random one. Unset: both are random.
    std::function<std::pair<int, int>()> RequestedDice;

private:
    bool Roll(int ChairNumber, int FirstDice, int SecondDice);
    void StartPlay();

    std::unique_ptr<BackgamonLogicDiceActivityContext> diceContext;
    std::unique_ptr<BackgamonLogicLineActivityContext> lineContext;
    BackgammonLogic_DicesActivity _diceActivity;
    BackgammonLogic_LinesActivity _lineActivity;
    BackgamonLogic_Nut noNut; //!< the placeholder of Front_Nut
    std::vector<std::unique_ptr<BackgamonLogic_Dice>> ownedDice;
};

} // namespace gamelogic
