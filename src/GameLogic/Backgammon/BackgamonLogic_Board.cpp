/*
 * Moves checkers between lines, keeping each line's list, the checker's pointer to its line and
 * the line's colour in step. ClickBox shifts a checker between two lists, Move settles it and may
 * send a blot to the bar, and the dice manager then records the move and spends the die. The copy
 * methods build a second model, where players must come before lines because a copied checker
 * looks up its owner there. The creator lays out the starting position and later reuses the same
 * checkers.
 */
#include "BackgamonLogic_Board.h"

#include "BackgamonLogicBot.h"
#include "BackgamonLogic_DiceManager.h"
#include "BackgamonLogicplayer_bot.h"

#include <algorithm>

namespace gamelogic {

using Nutmode = BackgamonLogic::Nutmode;
using NutState = BackgamonLogic::NutState;

// Die adds a checker to a bar without setting the colour, and ClickBox takes its direction from
// it, so an emptied bar must not fall back to none.
void BackgamonLogic_Line::SetMode() {
    if (state == NutState::Dead) return;
    line_Mode = nuts.empty() ? Nutmode::none : nuts.front()->Mode;
}

bool BackgamonLogic_Line::ClickBox(int) {
    if (nuts.empty() || !Active) return false;
    Active = false;

    BackgamonLogic& head = *dicemanager->head;
    BackgamonLogic_Dice* die = dicemanager->SelectedDice;
    // Black runs down and white up: with a 5, black goes from 12 to 7 and white from 11 to 16.
    const int targetIndex = line_Mode == Nutmode::black ? index - die->dice : index + die->dice;
    BackgamonLogic_Nut* nut = nuts.back();

    const bool onBoard = targetIndex >= 0 && targetIndex < static_cast<int>(head.board_lines.size());
    BackgamonLogic_Line* target = onBoard ? head.board_lines[targetIndex] : head.win_lines[head.turn];
    BackgamonLogic_Nut* hit = nullptr;
    if (onBoard && target->nuts.size() == 1 && target->nuts.front()->Mode != nut->Mode)
        hit = target->nuts.front();

    // The checker goes on top before Move runs, because the test for a hit compares it with the
    // bottom of this list.
    target->nuts.push_back(nut);
    nuts.pop_back();
    nut->Move(*target);
    // Recording follows Move, which may set the Killer flag stored here, and precedes EndUseDice,
    // so that checkPass can find the spent die in PassDice.
    dicemanager->Record_Events(this, target, nut, hit, die);
    head.SetPlayersStates();
    dicemanager->EndUseDice(*target);
    head.ChackFinishGame();
    SetMode();
    return true;
}

BackgamonLogic_Line* BackgamonLogic_Line::Copy(BackgamonLogic_DiceManager& newDiceManager) const {
    BackgamonLogic& newHead = *newDiceManager.head;
    BackgamonLogic_Line* copy = newHead.Own(std::make_unique<BackgamonLogic_Line>(&newDiceManager));
    copy->index = index;
    copy->line_Mode = line_Mode;
    copy->state = state;
    copy->Active = Active;
    for (const BackgamonLogic_Nut* nut : nuts) {
        copy->nuts.push_back(nut->Copy(newHead));
        copy->nuts.back()->MyLine = copy;
    }
    return copy;
}

void BackgamonLogic_Nut::Move(BackgamonLogic_Line& targetline) {
    MyLine = &targetline;
    state = MyPlayer->state;
    targetline.line_Mode = Mode;
    Chek_To_kill_EnemyNut();
}

// The checker must not already be on the target: Remove erases every entry for it, the new one
// included.
void BackgamonLogic_Nut::ChangeLine(BackgamonLogic_Line& targetline) {
    targetline.nuts.push_back(this);
    if (MyLine) MyLine->Remove(this);
    MyLine = &targetline;
    state = MyPlayer->state;
    targetline.line_Mode = Mode;
}

void BackgamonLogic_Nut::Die() {
    MyLine->Remove(this);
    MyLine = MyPlayer->DeadLine;
    MyLine->nuts.push_back(this);
    MyPlayer->SetState();
}

// On an empty line the bottom checker is the one that has just landed, so nothing is hit.
void BackgamonLogic_Nut::Chek_To_kill_EnemyNut() {
    BackgamonLogic_Nut* bottom = MyLine->nuts.front();
    if (bottom->Mode == Mode) return;
    CheckKillerActivity();
    bottom->Die();
    MyLine->SetMode();
}

void BackgamonLogic_Nut::CheckKillerActivity() {
    const auto& home = Mode == Nutmode::black ? BlackLastLines : WiteLastLines;
    if (std::ranges::find(home, MyLine->index) != home.end()) Killer = true;
}

BackgamonLogic_Nut* BackgamonLogic_Nut::Copy(BackgamonLogic& newHead) const {
    BackgamonLogic_Nut* copy = newHead.Own(std::make_unique<BackgamonLogic_Nut>());
    copy->Index = Index;
    copy->state = state;
    copy->Mode = Mode;
    copy->Killer = Killer;
    copy->MyPlayer = newHead.players[static_cast<int>(Mode)];
    return copy;
}

BackgamonLogic_Player::BackgamonLogic_Player() = default;
BackgamonLogic_Player::~BackgamonLogic_Player() = default;

// Win means that all checkers are home or off, not that the game is over: with 15 checkers, 4 in
// the tray and 11 on home lines give it.
void BackgamonLogic_Player::SetState() {
    state = DeadLine->nuts.empty() ? NutState::InBoard : NutState::Dead;
    std::size_t home = Vectory_line->nuts.size();
    for (const BackgamonLogic_Line* line : WinLine)
        home += std::ranges::count(line->nuts, mode, &BackgamonLogic_Nut::Mode);
    if (home == nuts.size()) state = NutState::Win;
}

BackgamonLogic_Player* BackgamonLogic_Player::Copy(BackgamonLogic& newHead) const {
    BackgamonLogic_Player* copy = newHead.Own(std::make_unique<BackgamonLogic_Player>());
    copy->index = index;
    copy->state = state;
    copy->mode = mode;
    copy->SpaceToWin = SpaceToWin;
    copy->Score = Score;
    copy->bot = std::make_unique<BackgamonLogicplayer_bot>(*copy, newHead);
    return copy;
}

namespace {
QString nutName(const BackgamonLogic_Nut& nut) {
    return QStringLiteral("Nut_%1_%2").arg(nut.Mode == Nutmode::black ? u"black" : u"wite").arg(nut.Index);
}
} // namespace

void BackgamonLogic_NutCreator::CreateNuts(const Lines_t& InboardLines, const std::vector<int>& Nuts_Line,
                                           const std::vector<int>& Nut_Line_Value, const Modes& Nuts_Mode) {
    Lines = InboardLines;
    for (std::size_t k = 0; k < Nuts_Line.size(); ++k)
        CreateNut_At_Line(*Lines[Nuts_Line[k]], Nut_Line_Value[k], Nuts_Mode[k]);
}

void BackgamonLogic_NutCreator::CreateNut_At_Line(BackgamonLogic_Line& line, int Nut_value, Nutmode Mode) {
    for (int i = 0; i < Nut_value; ++i) {
        BackgamonLogic_Nut* nut = server.Own(std::make_unique<BackgamonLogic_Nut>());
        nut->MyLine = &line;
        nut->Mode = Mode;
        nut->MyPlayer = server.players[static_cast<int>(Mode)];
        line.nuts.push_back(nut);
        nut->MyPlayer->nuts.push_back(nut);
        server.nuts.push_back(nut);
        nut->Index = static_cast<int>(server.nuts.size()) - 1;
        nut->Name = nutName(*nut);
    }
    line.line_Mode = Mode;
}

void BackgamonLogic_NutCreator::ResetNuts(const Lines_t& InboardLines, const std::vector<int>& Nuts_Line,
                                          const std::vector<int>& Nut_Line_Value, const Modes& Nuts_Mode) {
    Lines = InboardLines;
    nuts = server.nuts;
    for (std::size_t k = 0; k < Nuts_Line.size(); ++k)
        ResetNut_At_Line(*Lines[Nuts_Line[k]], Nut_Line_Value[k], Nuts_Mode[k]);
}

// Mode is not set here. Checkers come in creation order, so the layout must repeat the colours and
// counts they were created with.
void BackgamonLogic_NutCreator::ResetNut_At_Line(BackgamonLogic_Line& line, int Nut_value, Nutmode Mode) {
    for (int i = 0; i < Nut_value && !nuts.empty(); ++i) {
        BackgamonLogic_Nut* nut = nuts.front();
        nuts.erase(nuts.begin());
        nut->MyLine = &line;
        nut->Name = nutName(*nut);
        line.nuts.push_back(nut);
    }
    line.line_Mode = Mode;
}

} // namespace gamelogic
