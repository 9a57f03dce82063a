#include "Games/Backgammon/backgamon_manager.h"

#include "GameLogic/Backgammon/BackgamonLogic_DiceManager.h"
#include "Games/Backgammon/Board/backgamon_NutCreator.h"
#include "Games/Backgammon/Dice/backgamon_DiceAnimationHandler.h"
#include "Games/Backgammon/Dice/backgamon_dicemanager.h"
#include "Games/Backgammon/OutcomeNetClientWeights.h"
#include "Games/Backgammon/Panels/backgamon_Douve.h"
#include "Games/Backgammon/Panels/backgamon_Reset.h"
#include "Games/Backgammon/Panels/backgamon_StartTurn.h"
#include "Games/Backgammon/Panels/backgamon_victory.h"
#include "Games/Backgammon/backgamon_network.h"
#include "Games/Backgammon/backgamon_player.h"

#include <algorithm>

// Setting up the table

host::Ref<backgamon_manager> backgamon_manager::head;

backgamon_manager::backgamon_manager(QObject* parent) : TurnTable(parent) {}

backgamon_manager::~backgamon_manager() = default;

void backgamon_manager::onCreated() {
    head = this;
    loadSounds();
    if (!findParts()) return giveUp();
    if (!setUp(2)) return;
    GameMode = isOnline() ? Backgamon::Online : Backgamon::Offline;
    Veiwer = isViewer();
    turn = isOnline() ? starterSeat() : 0;
    MaximomRound = std::max(1, room()->GameRound.value_or(1));
    Block(Veiwer);
    if (!isOnline()) startOfflineGame();
    if (!isOnline() || MaximomRound == 1) panel_douve->object()->setActive(false);
    SetPlayersData();
    SetLinesIndex();
    SetGameData();
    emit changed();
}

bool backgamon_manager::findParts() {
    const auto byPlace = [](auto& parts) {
        std::ranges::sort(parts, {}, [](auto* part) { return part->place; });
    };
    for (backgamon_line* line : object()->componentsInChildren<backgamon_line>(true))
        (line->state == Backgamon::InBoard ? lines
         : line->state == Backgamon::Dead  ? Die_lines
                                           : Win_lines)
            .push_back(line);
    byPlace(lines);
    byPlace(Die_lines);
    byPlace(Win_lines);
    players = object()->componentsInChildren<backgamon_player>(true);
    if (!take(DiceManager, Factor, network, panel_turn, panel_victory, panel_reset, panel_douve) ||
        lines.size() != Backgamon::Lines || Die_lines.size() != 2 || Win_lines.size() != 2 ||
        players.size() != 2)
        return false;
    auto dice = object()->componentsInChildren<backgamon_dice>(true);
    byPlace(dice);
    for (backgamon_dice* die : dice)
        DiceManager->DicesOf(die->seat).push_back(die);
    DiceManager->DicesAnimation =
        takeAll<backgamon_DiceAnimationHandler>(&backgamon_DiceAnimationHandler::seat);
    return true;
}

void backgamon_manager::startOfflineGame() {
    if (!OutcomeNetClientWeights::TryLoadFromDisk()) startRoutine(OutcomeNetClientWeights::LoadFromPackage());
    server = std::make_unique<gamelogic::BackgamonLogic>(MaximomRound, random, false, true);
    server->dice_manager->RequestedDice = [this] { return std::pair(dice_0, dice_1); };
    players[1]->IsBot = true;
}

void backgamon_manager::SetPlayersData() {
    for (int side = 0; side < 2; ++side) {
        players[side]->present = presentOn(side);
        players[side]->SetUiData();
    }
}

void backgamon_manager::SetLinesIndex() {
    if (NearSide() == 1) {
        std::ranges::reverse(lines);
        std::ranges::reverse(Die_lines);
        std::ranges::reverse(Win_lines);
        std::swap(DiceManager->Player_0_Dices, DiceManager->Player_1_Dices);
        std::ranges::reverse(DiceManager->DicesAnimation);
    }
    for (int index = 0; index < Backgamon::Lines; ++index)
        lines[index]->index = index;
    for (int side = 0; side < 2; ++side) {
        const auto colour = Backgamon::Nutmode(side);
        Die_lines[side]->set(Die_lines[side]->line_Mode, colour);
        Win_lines[side]->set(Win_lines[side]->line_Mode, colour);
        Die_lines[side]->index = side == 0 ? -1 : 24;
        Win_lines[side]->index = side == 0 ? 24 : -1;

        backgamon_player& player = *players[side];
        player.DeadLine = Die_lines[side];
        player.Vectory_line = Win_lines[side];
        for (int i = 0; i < 6; ++i)
            player.WinLine.push_back(lines[side == 0 ? 23 - i : i]);

        int index = 4 * side;
        for (backgamon_dice* die : DiceManager->DicesOf(side)) {
            die->index = index++;
            DiceManager->Players_Dices.push_back(die);
        }
    }
}

void backgamon_manager::SetGameData() {
    Factor->CreateNuts(Factor->Nuts_Line_Data, Factor->Nut_Line_Value_Data, Factor->Nuts_Mode_Data);
    for (backgamon_player* player : players)
        player->SetSpaceValue();
}

void backgamon_manager::loadSounds() {
    const std::pair<host::AudioClipPtr&, const char*> clips[] = {
        {dice_sound, "games/Dice"},   {movenut_sound, "games/Move"},    {BackHome_sound, "games/Home"},
        {Killnut_sound, "games/Hit"}, {JoftTass_sound, "games/Double"}, {Nochoice_sound, "games/NoMove"},
        {Undo_sound, "games/Undo"},   {Win_sound, "games/Won"},         {Loos_sound, "games/Lost"},
    };
    for (const auto& [clip, name] : clips)
        clip = TableSounds::clip(QLatin1String(name));
}

std::vector<backgamon_line*> backgamon_manager::AllLines() const {
    std::vector<backgamon_line*> all = lines;
    all.insert(all.end(), Win_lines.begin(), Win_lines.end());
    all.insert(all.end(), Die_lines.begin(), Die_lines.end());
    return all;
}

void backgamon_manager::onFixedStep() {
    if (isOnline()) players[turn]->TimeToMove();
}
