#include "GameLogic/Backgammon/BackgamonLogic_DiceManager.h"
#include "GameLogic/Backgammon/Nets/OutcomeNetEngine.h"
#include "Games/Backgammon/Board/backgamon_NutCreator.h"
#include "Games/Backgammon/Dice/backgamon_dicemanager.h"
#include "Games/Backgammon/OutcomeNetClientWeights.h"
#include "Games/Backgammon/Panels/backgamon_Douve.h"
#include "Games/Backgammon/Panels/backgamon_Reset.h"
#include "Games/Backgammon/Panels/backgamon_StartTurn.h"
#include "Games/Backgammon/Panels/backgamon_victory.h"
#include "Games/Backgammon/backgamon_manager.h"
#include "Games/Backgammon/backgamon_network.h"
#include "Games/Backgammon/backgamon_player.h"
#include "Games/Kit/Table.h"
#include "Logging/VelkLog.h"

#include <algorithm>

// Turns, hits, rounds

int backgamon_manager::firstSeat() const { return server->GetTurn(); }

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
    players[turn]->StopTimer();
    DeActiveLines();
    if (!FinishGame) {
        set(turn, Backgamon::isSide(Turn) ? Turn : 1 - turn);
        const bool isOwn = isYourTurn();
        backgamon_dicemanager& dice = *DiceManager;
        dice.Dice_btn = true;
        dice.DiceButton = isOwn;
        dice.ChangeDiceBtnPlayer = isOwn;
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
    if (isOnline()) return;
    if (!gamelogic::OutcomeNetEngine::IsReady())
        startRoutine(PlayBotAfterWeights());
    else if (players[turn]->IsBot)
        players[turn]->bot.Play();
}

host::Routine backgamon_manager::PlayBotAfterWeights() {
    while (!gamelogic::OutcomeNetEngine::IsReady() && !OutcomeNetClientWeights::Failed)
        co_await host::nextFrame();
    if (players[turn]->IsBot) players[turn]->bot.Play();
}

void backgamon_manager::KillNut(backgamon_line& targetline) {
    backgamon_nut* hit = targetline.Bottom();
    backgamon_line* bar = Die_lines[hit->Mode];
    hit->MoveWithOutDice = true;
    targetline.Remove(hit);
    bar->nuts.push_back(hit);
    bar->SetNutPositionsSpace();
    hit->MyPlayer->SetPlayerState();
    hit->Move(*bar, int(bar->nuts.size()) - 1);
    targetline.Bottom()->CheckKillerActivity();
    DiceManager->RelightSelectedDice();
    PlaySound(Killnut_sound);
}

void backgamon_manager::OnMoveComplete(backgamon_line* line, backgamon_nut* nut) {
    // A hit checker has yet to leave: until it has reached its bar, the move isn't over
    if (!line->HoldsHitNut()) Nut_Movementing = false;
    nut->MyLine->Set_Nuts_At_Line();
    nut->set(nut->state, line->state);
    nut->SetScpaceValue();
    for (backgamon_player* player : players)
        player->SetSpaceValue();
    _selected_nut = nullptr;
    players[turn]->SetPlayerState();
    if (line->state == Backgamon::Win) PlaySound(BackHome_sound);

    if (!nut->MoveWithOutDice) {
        DiceManager->EndUseDice(*line);
        return;
    }
    nut->MoveWithOutDice = false;
    DiceManager->CheckUndoActivity();
    DiceManager->RelightSelectedDice();
    PlayBot();
}

void backgamon_manager::CheckEndGame() {
    if (isOnline() || FinishGame || server->Round <= Round) return;
    Round = server->Round;
    const int scores[] = {server->players[0]->Score, server->players[1]->Score};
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
    DiceManager->Record.clear();
    co_await host::seconds(WaitTime);
    ResetBoard();
}

void backgamon_manager::ResetBoard() {
    int points = 0;
    const auto takeScores = [&](int gainer, int score0, int score1) {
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
    panel_reset->object()->setActive(true);
    panel_reset->startRoutine(panel_reset->ShowScores(-1, points));

    for (backgamon_dice* die : DiceManager->Players_Dices)
        die->SetDiceState(backgamon_dice::Remove);
    Nut_Movementing = false;
    _selected_nut = nullptr;
    for (backgamon_nut* nut : nuts)
        nut->Stop();
    for (backgamon_line* line : AllLines()) {
        line->ActiveLine(false);
        line->nuts.clear();
        line->Set_Mode();
    }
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

void backgamon_manager::DeActiveLines() {
    for (backgamon_line* line : lines) {
        line->ActiveLine(false);
        line->Set_Mode();
    }
    for (backgamon_line* bar : Die_lines)
        bar->ActiveLine(false);
}

void backgamon_manager::ResizeLinesScale(bool Resize) {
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
    for (int side = 0; side < 2; ++side)
        players[side]->state = isOnline() ? (side == 0 ? network->Player_0_state : network->Player_1_state)
                                          : Backgamon::NutState(server->players[side]->state);
}
