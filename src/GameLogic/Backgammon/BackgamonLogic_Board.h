#pragma once

#include "BackgamonLogic.h"

#include <array>

namespace gamelogic {

class BackgamonLogicplayer_bot;

//! A place for checkers: one of the 24 board lines, a bar or a tray.
class BackgamonLogic_Line {
public:
    explicit BackgamonLogic_Line(BackgamonLogic_DiceManager* dicemanager) : dicemanager(dicemanager) {}

    //! Takes the colour of the bottom checker; a bar keeps its own.
    void SetMode();
    void ActiveLine(bool Activity) { Active = Activity; }
    //! Moves the top checker by the selected die; false when the line is empty or not active. The argument is
    //! not used.
    bool ClickBox(int dice = 0);
    //! A copy with copies of its checkers, owned by the other engine's model.
    BackgamonLogic_Line* Copy(BackgamonLogic_DiceManager& newDiceManager) const;

    BackgamonLogic_Nut* Top() const { return nuts.empty() ? nullptr : nuts.back(); }
    void Remove(BackgamonLogic_Nut* nut) { std::erase(nuts, nut); }

    BackgamonLogic_DiceManager* dicemanager;
    std::vector<BackgamonLogic_Nut*> nuts; //!< bottom first; the last one moves
    BackgamonLogic::Nutmode line_Mode = BackgamonLogic::Nutmode::none;
    BackgamonLogic::NutState state = BackgamonLogic::NutState::InBoard; //!< board line, bar or tray
    int index = 0;
    bool Active = false; //!< the top checker may move by the die last considered
};

//! A checker.
class BackgamonLogic_Nut {
public:
    //! Settles on a line to whose list the caller has added this checker: takes it over and hits a blot.
    void Move(BackgamonLogic_Line& targetline);
    //! Goes to another line without hitting.
    void ChangeLine(BackgamonLogic_Line& targetline);
    //! Leaves its line for its owner's bar.
    void Die();
    void Chek_To_kill_EnemyNut();
    //! Becomes a killer when it stands on one of its own home lines.
    void CheckKillerActivity();
    void SetSpaceValue() {}
    //! A copy without a line, owned by the other model.
    BackgamonLogic_Nut* Copy(BackgamonLogic& newHead) const;

    BackgamonLogic::NutState state = BackgamonLogic::NutState::InBoard;
    BackgamonLogic::Nutmode Mode = BackgamonLogic::Nutmode::none;
    BackgamonLogic_Line* MyLine = nullptr;
    BackgamonLogic_Player* MyPlayer = nullptr;
    QString Name;
    int Index = -1; //!< 0..29; names the checker in snapshots, undo records and on the wire
    int ScpaceToWin = 0;
    bool Active = false;
    bool MoveWithOutDice = false;
    bool Killer = false; //!< has hit on its own home lines this turn

private:
    static constexpr std::array WiteLastLines{18, 19, 20, 21, 22, 23};
    static constexpr std::array BlackLastLines{0, 1, 2, 3, 4, 5};
};

//! A seat of the match.
class BackgamonLogic_Player {
public:
    enum class PlayerState : int { CanTakeDice = 0, CanPlayNut = 1, CanClickDone = 2, NotTurn = 3 };

    BackgamonLogic_Player();
    ~BackgamonLogic_Player();

    void SetState();
    void SetSpaceValue() {}
    //! A copy without lines and checkers, owned by the other model.
    BackgamonLogic_Player* Copy(BackgamonLogic& newHead) const;

    static constexpr int StartSpaceToWin = 167;

    PlayerState playerState = PlayerState::NotTurn;
    BackgamonLogic::NutState state = BackgamonLogic::NutState::InBoard;
    BackgamonLogic::Nutmode mode = BackgamonLogic::Nutmode::none;
    std::vector<BackgamonLogic_Nut*> nuts;
    std::vector<BackgamonLogic_Line*> WinLine; //!< home lines: white 18..23, black 0..5
    BackgamonLogic_Line* Vectory_line = nullptr;
    BackgamonLogic_Line* DeadLine = nullptr;
    std::unique_ptr<BackgamonLogicplayer_bot> bot;
    std::unique_ptr<BackgamonLogicBot> _AiBot; //!< only on a bot's seat
    int index = 0;
    int SpaceToWin = StartSpaceToWin;
    int Score = 0;
    bool DouveTurn = true; //!< may offer a double
};

//! Places the checkers: creates them for a new match and puts the same ones back for each round.
class BackgamonLogic_NutCreator {
public:
    using Lines_t = std::vector<BackgamonLogic_Line*>;
    using Modes = std::vector<BackgamonLogic::Nutmode>;

    explicit BackgamonLogic_NutCreator(BackgamonLogic& server) : server(server) {}

    void CreateNuts(const Lines_t& InboardLines, const std::vector<int>& Nuts_Line,
                    const std::vector<int>& Nut_Line_Value, const Modes& Nuts_Mode);
    void CreateNut_At_Line(BackgamonLogic_Line& line, int Nut_value, BackgamonLogic::Nutmode Mode);
    //! Expects empty lines.
    void ResetNuts(const Lines_t& InboardLines, const std::vector<int>& Nuts_Line,
                   const std::vector<int>& Nut_Line_Value, const Modes& Nuts_Mode);
    void ResetNut_At_Line(BackgamonLogic_Line& line, int Nut_value, BackgamonLogic::Nutmode Mode);

    Lines_t Lines;
    std::vector<BackgamonLogic_Nut*> nuts; //!< checkers that a reset has yet to place
    std::vector<int> Nuts_Line_Data{23, 18, 16, 12, 11, 7, 5, 0};
    std::vector<int> Nut_Line_Value_Data{2, 5, 3, 5, 5, 3, 5, 2};
    Modes Nuts_Mode_Data{BackgamonLogic::Nutmode::black, BackgamonLogic::Nutmode::wite,
                         BackgamonLogic::Nutmode::wite,  BackgamonLogic::Nutmode::black,
                         BackgamonLogic::Nutmode::wite,  BackgamonLogic::Nutmode::black,
                         BackgamonLogic::Nutmode::black, BackgamonLogic::Nutmode::wite};
    BackgamonLogic& server;
};

} // namespace gamelogic
