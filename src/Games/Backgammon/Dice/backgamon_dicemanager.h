#pragma once

#include "GameLogic/Backgammon/BackgammonLogic_Activity.h"
#include "GameLogic/Backgammon/BackgamonLogic_Undo_Data.h"
#include "Games/Backgammon/Board/backgamon_line.h"
#include "Games/Backgammon/Dice/backgamon_dice.h"

#include <memory>

class backgamon_DiceAnimationHandler;
class backgamon_FeutureLineActivity;
class backgamon_nut;
class BackgamonClientDiceActivityContext;
class BackgamonClientLineActivityContext;

//! The table's dice and the course of a turn: roll, playable dice and their lines, the record of the moves,
//! undo and done.
//!
//! Offline the rules model decides and the table follows at once. Online the table only asks, and follows the
//! server.
class backgamon_dicemanager : public TableWidget {
    Q_OBJECT
    QML_NAMED_ELEMENT(BackgamonDiceManager)
    //! The roll button is there, and can be pressed.
    Q_PROPERTY(bool rollShown MEMBER Dice_btn NOTIFY changed)
    Q_PROPERTY(bool canRoll READ canRoll NOTIFY changed)
    Q_PROPERTY(bool rollHint MEMBER ShowPanelDiceClick NOTIFY changed)
    //! Two dice can be played, and the user chooses which goes first.
    Q_PROPERTY(bool canSwap READ canSwap NOTIFY changed)
    //! The same of an offline opponent.
    Q_PROPERTY(bool enemyCanSwap READ enemyCanSwap NOTIFY changed)
    Q_PROPERTY(bool canUndo READ canUndo NOTIFY changed)
    Q_PROPERTY(bool canFinish READ canFinish NOTIFY changed)
    Q_PROPERTY(bool cantMoveShown MEMBER panelCantMove NOTIFY changed)
    Q_PROPERTY(QString cantMoveTitle MEMBER PassPanelTitle NOTIFY changed)

public:
    //! A move of the present turn.
    struct TurnMove {
        backgamon_line* Pass_Line;   //!< left
        backgamon_line* Front_Line;  //!< reached
        backgamon_nut* Selected_Nut; //!< moved
        backgamon_nut* Front_Nut;    //!< hit, or null
        backgamon_dice* PassDice;
    };

    explicit backgamon_dicemanager(QObject* parent = nullptr);
    ~backgamon_dicemanager() override;
    int executionOrder() const override { return -90; }

    // The player's buttons
    Q_INVOKABLE void StartTakeDiceAnimation();
    Q_INVOKABLE void Change_DiceSelect();
    Q_INVOKABLE void Click_Undo();
    Q_INVOKABLE void Click_Done();

    //! The roll animation is over: shows the rolled dice.
    void ClickDice();
    //! Finds out which dice can be played, selects one and lights its lines.
    void Check_Dice_Mode();
    void Active_Lines(int die);
    //! Marks the one die that is played next.
    void Select(backgamon_dice& die);
    //! The selected die's move has arrived on this line.
    void EndUseDice(backgamon_line& target);
    //! Ends a turn, or a roll, in which nothing can be played.
    void CheckPass();
    bool isRolling() const;
    //! Ends a roll whose dice no longer matter.
    void StopRolling();
    bool isUndoing() const { return m_undoing; }
    //! Takes the other side's dice off the table.
    void RemovePassDices();
    void DeActiveAllActiveDices();
    void ActiveBlueGlows(const std::vector<backgamon_nut*>& nuts);
    //! Lights the lines of the selected die again, if there is one that can be played.
    void RelightSelectedDice();

    void Record_Events(backgamon_line* pass_line, backgamon_line* target_line, backgamon_nut* selected_nut,
                       backgamon_nut* Front_nut, backgamon_dice* dice);
    void CheckUndoActivity();
    void Button_Undo_Activity(bool shown) { set(Button_Undo, shown); }
    void HideTurnButtons();
    void DoUndo_In_OnlineMode(const gamelogic::BackgamonLogic_Undo_Data& data) { performUndo(data); }
    std::vector<backgamon_nut*> MovedNuts() const;

    //! Of a side.
    std::vector<backgamon_dice*>& DicesOf(int side) { return side == 1 ? Player_1_Dices : Player_0_Dices; }
    backgamon_dice* FindDice(int index) const;
    //! Whether a killer may go there: neither off the board nor onto a line of its own colour.
    static bool KillerNutMove_Activity(const backgamon_nut& nut, const backgamon_line& target);

    std::vector<backgamon_dice*> Player_0_Dices, Player_1_Dices, Players_Dices;
    std::vector<backgamon_dice*> Active_Dices; //!< rolled and not yet played
    std::vector<backgamon_nut*> LastMovedNuts;
    std::vector<backgamon_DiceAnimationHandler*> DicesAnimation; //!< by side
    backgamon_dice* SelectedDice = nullptr;
    std::vector<TurnMove> Record;
    bool UndoActivity = false; //!< online: there are moves to take back, also from before the user came back

    bool Dice_btn = false, DiceButton = false, ShowPanelDiceClick = false;
    bool ChangeDiceBtnPlayer = false, ChangeDiceBtnEnemy = false;
    bool Button_Undo = false, Button_Done = false; //!< shown; the images tell whether the user may press them
    bool Image_Undo = true, Image_Done = true;
    bool panelCantMove = false;
    QString PassPanelTitle;
    backgamon_FeutureLineActivity* test_dice = nullptr;
    bool CheckDiceTest = true; //!< no die of this turn has been played: bad lines can be blocked

protected:
    void onCreated() override;

private:
    bool canRoll() const;
    bool hasChoice() const;
    bool canSwap() const { return ChangeDiceBtnPlayer && hasChoice(); }
    bool enemyCanSwap() const { return ChangeDiceBtnEnemy && hasChoice(); }
    bool canUndo() const { return Button_Undo && Image_Undo; }
    bool canFinish() const { return Button_Done && Image_Done; }
    int authoritysTurn() const;
    host::Routine cantMove(bool isOwnLoss);

    void performUndo(const gamelogic::BackgamonLogic_Undo_Data& data);
    host::Routine returnHitNut(backgamon_nut* moved, backgamon_nut* hit, backgamon_line* line);
    host::Routine restoreDice(backgamon_dice* die);

    bool m_undoing = false; //!< checkers are on their way back
    std::unique_ptr<BackgamonClientDiceActivityContext> m_diceContext;
    std::unique_ptr<BackgamonClientLineActivityContext> m_lineContext;
    gamelogic::BackgammonLogic_DicesActivity _diceActivity;
    gamelogic::BackgammonLogic_LinesActivity _lineActivity;
};
