#pragma once

#include "Games/Kit/TableWidget.h"

class backgamon_line;

//! One of the eight dice on the table.
class backgamon_dice : public TableWidget {
    Q_OBJECT
    QML_NAMED_ELEMENT(BackgamonDice)
    //! 0 for the player at the lower end, 1 for the one at the upper.
    Q_PROPERTY(int seat MEMBER seat)
    //! 0..3 among the seat's dice.
    Q_PROPERTY(int place MEMBER place)
    Q_PROPERTY(int value MEMBER dice NOTIFY changed)
    Q_PROPERTY(DiceMode mode READ mode NOTIFY changed)
    //! Selected in the user's own turn: it is drawn large, in a frame.
    Q_PROPERTY(bool glow MEMBER Glow NOTIFY changed)

public:
    enum DiceMode : int {
        CantMove = -1,         //!< rolled, but no checker can move by it
        Active = 0,            //!< playable
        ActiveAndSelected = 1, //!< playable, and the next touch on a line plays it
        Useless = 2,           //!< spent
        EndTurn = 3,
        Remove = 4, //!< not on the table
    };
    Q_ENUM(DiceMode)
    //! How many of the lit lines it would block.
    enum DiceProblem : int { No_Problem = 0, little_Problem = 1, Full_Problem = 2 };

    using TableWidget::TableWidget;

    DiceMode mode() const { return Mode; }
    void SetDiceState(DiceMode mode);
    //! Takes a value, or a random one for -1, and returns it.
    int GetDice(int value);
    //! Playable, selected or not.
    bool IsLive() const { return Mode == Active || Mode == ActiveAndSelected; }

    // Marking of the lines that it would block, apart from the course of a turn
    void Check_Problem_Mode();
    void block_badlines() const;
    //! A die that would block every line can't be played: another one is selected.
    void SetModeAfterTestDice();

    DiceMode Mode = Remove;
    DiceProblem problem_mode = No_Problem;
    std::vector<backgamon_line*> blockedline;
    bool Glow = false;
    int index = 0; //!< 0..3 for side 0, 4..7 for side 1; names the die to the rules and the server
    int dice = 1;
    int seat = 0, place = 0;
};
