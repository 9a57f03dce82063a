#include "Games/Backgammon/backgamon_manager.h"

#include "Core/Records/Room.h"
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
#include "Games/Kit/Table.h"
#include "Logging/VelkLog.h"

#include <algorithm>

// Setting up the table

host::Ref<backgamon_manager> backgamon_manager::head;

backgamon_manager::backgamon_manager(QObject* parent) : TableWidget(parent) {}

backgamon_manager::~backgamon_manager() = default;

void backgamon_manager::onCreated() {
    head = this;
    loadSounds();
    if (!findParts() || !readRoom()) return;
    SetLinesIndex();
    SetGameData();
    m_sounds->PlayMusic(musicAudioClip);
    emit changed();
}

//! A table that cannot be played at is worse than none.
void backgamon_manager::giveUp(const char* why) {
    VelkLog::Error(QStringLiteral("[Backgammon] The table cannot be set up: %1").arg(QLatin1String(why)));
    setEnabled(false);
    Table::leaveSoon(this);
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
    const bool isWhole = take(DiceManager) && take(Factor) && take(network) && take(panel_turn) &&
                         take(panel_victory) && take(panel_reset) && take(panel_douve);
    if (!isWhole || lines.size() != Backgamon::Lines || Die_lines.size() != 2 || Win_lines.size() != 2 ||
        players.size() != 2) {
        giveUp("the scene is incomplete");
        return false;
    }
    auto dice = object()->componentsInChildren<backgamon_dice>(true);
    byPlace(dice);
    for (backgamon_dice* die : dice)
        DiceManager->DicesOf(die->seat).push_back(die);
    DiceManager->DicesAnimation =
        takeAll<backgamon_DiceAnimationHandler>(&backgamon_DiceAnimationHandler::seat);
    return true;
}

bool backgamon_manager::readRoom() {
    const auto room = Table::room();
    const auto user = Table::ownUser();
    if (!room || !user || !room->GameMode) {
        giveUp("no room");
        return false;
    }
    GameMode = room->GameMode == quint8(Backgamon::Online) ? Backgamon::Online : Backgamon::Offline;
    MaximomRound = std::max(1, room->GameRound.value_or(1));
    MyPresent = Table::presentOf(room.get(), user->Id);
    if (!MyPresent) {
        giveUp("the user is not in the room");
        return false;
    }
    if (!SetPlayersData()) {
        giveUp("not enough players");
        return false;
    }
    if (IsOnline()) {
        Veiwer = MyPresent->IsSeat == false;
        panel_Block = Veiwer;
        m_isTurned = MyPresent->ChairNumber == 1;
        turn = room->StarterChairNum == 1 ? 1 : 0;
    } else {
        startOfflineGame();
    }
    if (!IsOnline() || MaximomRound == 1) panel_douve->object()->setActive(false);
    return true;
}

void backgamon_manager::startOfflineGame() {
    if (!OutcomeNetClientWeights::TryLoadFromDisk()) startRoutine(OutcomeNetClientWeights::LoadFromPackage());
    server = std::make_unique<gamelogic::BackgamonLogic>(MaximomRound, random, false, true);
    server->dice_manager->RequestedDice = [this] { return std::pair(dice_0, dice_1); };
    network->setEnabled(false);
}

bool backgamon_manager::SetPlayersData() {
    const auto room = Table::room();
    std::vector<std::shared_ptr<Present>> seated;
    if (IsOnline()) {
        seated = Table::seated(*room);
    } else {
        seated = {MyPresent};
        for (const auto& present : room->Presents)
            if (present && present != MyPresent) seated.push_back(present);
        players[1]->IsBot = true;
    }
    if (seated.size() < players.size()) return false;
    for (int side = 0; side < 2; ++side) {
        players[side]->present = seated[side];
        players[side]->SetUiData();
    }
    return true;
}

void backgamon_manager::SetLinesIndex() {
    if (m_isTurned) {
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
    m_sounds = object()->add<TableSounds>();
    const std::pair<host::AudioClipPtr&, const char*> clips[] = {
        {musicAudioClip, "music/Gameplay"},
        {dice_sound, "games/Dice"},
        {movenut_sound, "games/Move"},
        {BackHome_sound, "games/Home"},
        {Killnut_sound, "games/Hit"},
        {JoftTass_sound, "games/Double"},
        {Nochoice_sound, "games/NoMove"},
        {Undo_sound, "games/Undo"},
        {StarterPlayer_sound, "games/Starter"},
        {Win_sound, "games/Won"},
        {Loos_sound, "games/Lost"},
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

bool backgamon_manager::IsOwnTurn() const {
    return IsOnline() ? !Veiwer && MyPresent && MyPresent->ChairNumber == turn : turn == 0;
}

void backgamon_manager::onFixedStep() {
    if (IsOnline()) players[turn]->TimeToMove();
}
