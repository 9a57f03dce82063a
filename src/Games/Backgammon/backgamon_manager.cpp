/*
 * Builds the backgammon table and steers its turns, hits and rounds. onCreated collects the parts,
 * numbers the lines from the near side's view and places the checkers; offline it also creates a
 * local server and makes player 1 a bot. SetTurn then opens each turn, and a checker's flight ends
 * in OnMoveComplete, which either uses up the die or, for a move without dice, lets the bot go on.
 * Offline, CheckEndGame leads to the next round or to the victory panel. Other classes reach the
 * table through the static head.
 */
#include "Games/Backgammon/backgamon_manager.h"

#include "GameLogic/Backgammon/BackgamonLogic_DiceManager.h"
#include "GameLogic/Backgammon/Nets/OutcomeNetEngine.h"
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

backgamon_manager::backgamon_manager(QObject* parent) : TurnTable(parent) {}

backgamon_manager::~backgamon_manager() = default;

void backgamon_manager::onCreated() {
    // Set before anything else, since the panels and rules find the table through head.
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
    // The order matters: the players come first, then lines get their order and indices, and only
    // then are checkers put on them.
    SetPlayersData();
    SetLinesIndex();
    SetGameData();
    emit changed();
}

bool backgamon_manager::findParts() {
    const auto byPlace = [](auto& parts) {
        // Sorting by place makes the vectors independent of the order in which the components are
        // found.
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
    // Sorted before they are dealt out, so each side's dice also lie in the order of their places.
    byPlace(dice);
    for (backgamon_dice* die : dice)
        DiceManager->DicesOf(die->seat).push_back(die);
    DiceManager->DicesAnimation =
        takeAll<backgamon_DiceAnimationHandler>(&backgamon_DiceAnimationHandler::seat);
    return true;
}

void backgamon_manager::startOfflineGame() {
    // Weights from the package arrive in a routine, so the game may start before they are ready;
    // PlayBot waits for them.
    if (!OutcomeNetClientWeights::TryLoadFromDisk()) startRoutine(OutcomeNetClientWeights::LoadFromPackage());
    server = std::make_unique<gamelogic::BackgamonLogic>(MaximomRound, random, false, true);
    // The local server asks for its dice here and gets the values that dice_0 and dice_1 hold at
    // that moment.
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
    // For a user on side 1 the parts change roles before the numbering: the line with the lowest
    // place gets index 23 instead of 0. This has to precede the loops below, which number the
    // lines and link them to the players.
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
        // The bars lie one step before each side's first line, so ordinary counting works: side 0
        // with a 3 goes from -1 to 2, side 1 from 24 to 21. The win lines lie just past the
        // opposite ends.
        Die_lines[side]->index = side == 0 ? -1 : 24;
        Win_lines[side]->index = side == 0 ? 24 : -1;

        backgamon_player& player = *players[side];
        player.DeadLine = Die_lines[side];
        player.Vectory_line = Win_lines[side];
        // Home lines run from the one nearest to bearing off: 23 down to 18 for side 0, 0 up to 5
        // for side 1.
        for (int i = 0; i < 6; ++i)
            player.WinLine.push_back(lines[side == 0 ? 23 - i : i]);

        // Side 0 counts from 0 and side 1 from 4, so the indices stay distinct with up to four
        // dice a side.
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

// Returns a new vector, so changing it doesn't touch the table's own lists, though the pointers
// lead to the same lines.
std::vector<backgamon_line*> backgamon_manager::AllLines() const {
    std::vector<backgamon_line*> all = lines;
    all.insert(all.end(), Win_lines.begin(), Win_lines.end());
    all.insert(all.end(), Die_lines.begin(), Die_lines.end());
    return all;
}

void backgamon_manager::onFixedStep() {
    if (isOnline()) players[turn]->TimeToMove();
}

// Turns, hits, rounds

int backgamon_manager::firstSeat() const { return server->GetTurn(); }

// Offline the board opens at once. Online this only reports that the client is ready, and the
// board waits for the server's start.
void backgamon_manager::begin(int seat) {
    set(turn, seat);
    if (isOnline())
        network->SendReadyToServer();
    else
        panel_turn->ShowBoard(":Game:Offline:Start");
}

void backgamon_manager::SetTurn(int Turn) {
    FalseKillers();
    ResizeLinesScale(false);
    // Must come before the turn changes, or the timer of the player who has just moved would keep
    // running.
    players[turn]->StopTimer();
    DeActiveLines();
    if (!FinishGame) {
        set(turn, Backgamon::isSide(Turn) ? Turn : 1 - turn);
        const bool isOwn = isYourTurn();
        backgamon_dicemanager& dice = *DiceManager;
        dice.Dice_btn = true;
        dice.DiceButton = isOwn;
        dice.ChangeDiceBtnPlayer = isOwn;
        dice.ChangeDiceBtnEnemy = !isOwn && !isOnline();
        if (isOwn) dice.Image_Undo = dice.Image_Done = true;
        if (!isOwn && isOnline()) dice.Image_Undo = false;
        // The first turns alone need the hint
        dice.ShowPanelDiceClick = isOwn && showclickLimit++ <= 2;
        emit dice.changed();
        Block(!isOwn);

        players[turn]->SetPlayerState();
        if (isOnline()) {
            players[turn]->StartTimer(network->TimeToPlay, network->StartTime);
            panel_douve->Douve_Activity();
        } else {
            PlayBot();
        }
    }
    emit changed();
}

void backgamon_manager::PlayBot() {
    // Online the opponent's moves come from elsewhere, so callers needn't check the mode
    // themselves.
    if (isOnline()) return;
    if (!gamelogic::OutcomeNetEngine::IsReady())
        startRoutine(PlayBotAfterWeights());
    else if (players[turn]->IsBot)
        players[turn]->bot.Play();
}

host::Routine backgamon_manager::PlayBotAfterWeights() {
    // Waits frame by frame until the weights are ready or have failed to load; after a failure the
    // bot is still asked to play.
    while (!gamelogic::OutcomeNetEngine::IsReady() && !OutcomeNetClientWeights::Failed)
        co_await host::nextFrame();
    // The turn and the flag are read after the wait, as either may have changed meanwhile;
    // ShowScores, for one, switches the flags off.
    if (players[turn]->IsBot) players[turn]->bot.Play();
}

// Sends the bottom checker of a line to the bar of its own colour. The hitting checker must
// already be on the line, since the line's new bottom checker is used after the removal.
void backgamon_manager::KillNut(backgamon_line& targetline) {
    backgamon_nut* hit = targetline.Bottom();
    backgamon_line* bar = Die_lines[hit->Mode];
    // Tells OnMoveComplete that this flight uses up no die.
    hit->MoveWithOutDice = true;
    targetline.Remove(hit);
    bar->nuts.push_back(hit);
    bar->SetNutPositionsSpace();
    hit->MyPlayer->SetPlayerState();
    // The checker was appended above, so its place on the bar is the last one: with two there
    // before, index 2.
    hit->Move(*bar, int(bar->nuts.size()) - 1);
    targetline.Bottom()->CheckKillerActivity();
    DiceManager->RelightSelectedDice();
    PlaySound(Killnut_sound);
}

void backgamon_manager::MoveNut() {
    if (_selected_nut && _target_position) _selected_nut->FlyTo(*_target_position);
}

void backgamon_manager::OnMoveComplete(backgamon_line* line, backgamon_nut* nut) {
    // A hit checker has yet to leave: until it has reached its bar, the move isn't over
    if (!line->HoldsHitNut()) Nut_Movementing = false;
    nut->MyLine->Set_Nuts_At_Line();
    nut->set(nut->state, line->state);
    nut->SetScpaceValue();
    for (backgamon_player* player : players)
        player->SetSpaceValue();
    // The selection is cleared before the dice go on, so that a following move starts without the
    // old checker and target.
    _selected_nut = nullptr;
    _target_position.reset();
    players[turn]->SetPlayerState();
    if (line->state == Backgamon::Win) PlaySound(BackHome_sound);

    // An ordinary move ends with its die. A move without dice skips that, clears its flag and
    // refreshes undo and lighting itself.
    if (!nut->MoveWithOutDice) {
        DiceManager->EndUseDice(*line);
        return;
    }
    nut->MoveWithOutDice = false;
    DiceManager->CheckUndoActivity();
    DiceManager->RelightSelectedDice();
    // A bot that has hit a checker continues from here, once that checker has landed.
    PlayBot();
}

void backgamon_manager::CheckEndGame() {
    // The server's round counter runs ahead of this one only when a round has been decided;
    // otherwise there is nothing to do. Copying it below keeps the same round from being handled
    // twice.
    if (isOnline() || FinishGame || server->Round <= Round) return;
    Round = server->Round;
    const int scores[] = {server->players[0]->Score, server->players[1]->Score};
    // MaximomRound is compared with points, not with rounds played: at a limit of 3, a score of 2
    // to 1 starts another round and 3 to 1 ends the game.
    if (std::ranges::max(scores) < MaximomRound) {
        startRoutine(ResetGame(0.7));
        return;
    }
    FinishGame = true;
    const int winner = scores[1] >= scores[0] ? 1 : 0;
    startRoutine(panel_victory->fillVictoryPanelData(players[winner], players[1 - winner], 0.7));
}

host::Routine backgamon_manager::ResetGame(double WaitTime) {
    VelkLog::Log(QStringLiteral("RESET ! ! !"));
    // Cleared before the wait, so the old round's record is gone while the board still shows its
    // last position.
    DiceManager->Record.clear();
    co_await host::seconds(WaitTime);
    ResetBoard();
}

void backgamon_manager::ResetBoard() {
    int points = 0;
    const auto takeScores = [&](int gainer, int score0, int score1) {
        // The gain is the new total less the score still shown, so it must be worked out before
        // AddScore: from 2 to 4 gives 2 points.
        points = (gainer == 1 ? score1 : score0) - players[gainer]->Score;
        players[0]->AddScore(score0);
        players[1]->AddScore(score1);
    };
    if (isOnline()) {
        for (backgamon_player* player : players)
            player->StopTimer();
        takeScores(network->Turn, network->Player_0_Score, network->Player_1_Score);
        Table::logEvent("Game:Online:Round");
        panel_douve->ResetDouve();
    } else {
        takeScores(server->turn, server->players[0]->Score, server->players[1]->Score);
        DiceManager->ActiveBlueGlows({});
        Table::logEvent("Game:Offline:Round");
    }
    DiceManager->Active_Dices.clear();
    DiceManager->HideTurnButtons();
    emit DiceManager->changed();
    // The panel is activated first because its routine runs on the panel itself.
    panel_reset->object()->setActive(true);
    panel_reset->startRoutine(panel_reset->ShowScores(-1, points));

    for (backgamon_dice* die : DiceManager->Players_Dices)
        die->SetDiceState(backgamon_dice::Remove);
    Nut_Movementing = false;
    _selected_nut = nullptr;
    _target_position.reset();
    // Flights are stopped before the lines are emptied, so no checker goes on towards a place in
    // the old layout.
    for (backgamon_nut* nut : nuts)
        nut->Stop();
    for (backgamon_line* line : AllLines()) {
        line->ActiveLine(false);
        // Emptied before Set_Mode, which then works on a line without checkers.
        line->nuts.clear();
        line->Set_Mode();
    }
    // The checkers from the first round are laid out again from the same start data; CreateNuts
    // ran only during setup.
    Factor->SetNuts(Factor->Nuts_Line_Data, Factor->Nut_Line_Value_Data, Factor->Nuts_Mode_Data);
    for (backgamon_player* player : players) {
        player->state = Backgamon::InBoard;
        player->SetSpaceValue();
    }
}

void backgamon_manager::FalseKillers() {
    for (backgamon_nut* nut : nuts)
        nut->Killer = false;
}

// Darkens the board and both bars. The win lines are left alone, which is why ResetBoard goes
// through AllLines instead.
void backgamon_manager::DeActiveLines() {
    for (backgamon_line* line : lines) {
        line->ActiveLine(false);
        line->Set_Mode();
    }
    for (backgamon_line* bar : Die_lines)
        bar->ActiveLine(false);
}

void backgamon_manager::ResizeLinesScale(bool Resize) {
    // The index check lets the neighbours of the first and last line be asked for: -1 and 24
    // simply count as not the mover's.
    const auto isMovers = [this](int index) {
        return Backgamon::isBoardLine(index) && lines[index]->line_Mode == turn;
    };
    for (int i = 0; i < Backgamon::Lines; ++i) {
        double width = 1;
        if (Resize) width = !isMovers(i) ? 0 : isMovers(i - 1) || isMovers(i + 1) ? 1 : 1.7;
        lines[i]->set(lines[i]->touchWidth, width);
    }
}

void backgamon_manager::GetPlayersStates() {
    // Offline the server's state is cast by number, so its values must stay in step with
    // Backgamon::NutState.
    for (int side = 0; side < 2; ++side)
        players[side]->state = isOnline() ? (side == 0 ? network->Player_0_state : network->Player_1_state)
                                          : Backgamon::NutState(server->players[side]->state);
}
