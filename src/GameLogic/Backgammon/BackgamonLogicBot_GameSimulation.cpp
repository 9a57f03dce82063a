#include "BackgamonLogicBot_GameSimulation.h"

#include "BackgamonLogicBot.h"

namespace gamelogic {

void BackgamonLogicBot_GameSimulation::CloneTakeDice(int ChairNumber, int FirstDice, int SecondDice) {
    logicClone->turn = ChairNumber;
    logicClone->dice_manager->ClickDice(ChairNumber, FirstDice, SecondDice);
}

bool BackgamonLogicBot_GameSimulation::CloneMoveNut(int dice_index, int LineIndex) {
    return logicClone->dice_manager->MoveNut(dice_index, LineIndex);
}

void BackgamonLogicBot_GameSimulation::CloneGetUndo() { logicClone->dice_manager->ClickUndo(); }

void BackgamonLogicBot_GameSimulation::CloneUndoMove(int count) {
    for (int i = 0; i < count; ++i)
        CloneGetUndo();
}

void BackgamonLogicBot_GameSimulation::CloneUndoAllMoves() {
    CloneUndoMove(static_cast<int>(logicClone->dice_manager->Selected_Nut.size()));
}

void BackgamonLogicBot_GameSimulation::CloneGetDone(int chairnumber) {
    logicClone->turn = chairnumber;
    logicClone->dice_manager->ClickDone(chairnumber);
}

std::vector<BackgamonLogic_Dice*>& BackgamonLogicBot_GameSimulation::GetActiveDices() {
    logicClone->dice_manager->Check_Dice_Mode();
    return logicClone->dice_manager->Active_Dices;
}

std::vector<BackgamonLogic_Line*> BackgamonLogicBot_GameSimulation::GetAccessNuts(int dice) {
    logicClone->dice_manager->Active_Lines(dice);
    const BackgamonLogic_Player& mover = logicClone->CurrentPlayer();
    if (mover.state == BackgamonLogic::NutState::Dead && mover.DeadLine->Active &&
        !mover.DeadLine->nuts.empty())
        return {mover.DeadLine};
    std::vector<BackgamonLogic_Line*> lines;
    for (BackgamonLogic_Line* line : logicClone->board_lines)
        if (line->Active && !line->nuts.empty()) lines.push_back(line);
    return lines;
}

void BackgamonLogicBot_GameSimulation::UpdateGameClone() {
    const auto align = [this](const std::vector<BackgamonLogic_Line*>& lines,
                              const std::vector<BackgamonLogic_Line*>& models) {
        for (std::size_t i = 0; i < lines.size(); ++i) {
            if (lines[i]->nuts.size() == models[i]->nuts.size() &&
                lines[i]->line_Mode == models[i]->line_Mode)
                continue;
            lines[i]->nuts.clear();
            for (const BackgamonLogic_Nut* nut : models[i]->nuts) {
                BackgamonLogic_Nut* own = logicClone->nuts[nut->Index];
                lines[i]->nuts.push_back(own);
                own->MyLine = lines[i];
            }
        }
    };
    align(logicClone->board_lines, head.Logic.board_lines);
    align(logicClone->win_lines, head.Logic.win_lines);
    align(logicClone->dead_lines, head.Logic.dead_lines);
}

} // namespace gamelogic
