#include "Games/TicTacToe/TikTokToeManager.h"

#include "GameLogic/TicTacToe/TikTokToeLogicBot.h"
#include "Games/Kit/Table.h"
#include "Games/TicTacToe/Panels/TikTokToeStartTurn.h"
#include "Games/TicTacToe/Panels/TikTokToeVectory.h"
#include "Games/TicTacToe/TikTakToeItem.h"
#include "Games/TicTacToe/TikTokToeCell.h"
#include "Games/TicTacToe/TikTokToeNetwork.h"
#include "Games/TicTacToe/TikTokToePlayer.h"

#include <algorithm>

using Logic = gamelogic::TikTokToeLogic;

host::Ref<TikTokToeManager> TikTokToeManager::head;

TikTokToeManager::TikTokToeManager(QObject* parent) : TurnTable(parent) {}

TikTokToeManager::~TikTokToeManager() = default;

void TikTokToeManager::onCreated() {
    head = this;
    if (!findParts()) return giveUp();
    if (!setUp(2)) return;
    Round = std::max(1, room()->GameRound.value_or(Round));
    if (isOnline()) {
        network->turn = quint8(starterSeat());
    } else {
        OfflineLogic = std::make_unique<Logic>(quint8(Round), random);
        Players[Logic::X]->BotPower = true;
    }
    Cell_Click = TableSounds::clip("games/Move");
    Win_Round = TableSounds::clip("games/Home");
    Win = TableSounds::clip("games/Won");
    Loos = TableSounds::clip("games/Lost");
    emit changed();
}

bool TikTokToeManager::findParts() {
    if (!take(network, TurnPanel, vectory)) return false;
    cells = takeAll<TikTokToeCell>(&TikTokToeCell::index);
    Players = takeAll<TikTokToePlayer>(&TikTokToePlayer::seat);
    if (cells.size() != 9 || Players.size() != 2) return false;
    for (TikTakToeItem* item : object()->componentsInChildren<TikTakToeItem>(true)) {
        item->player = Players[size_t(item->seat)];
        item->player->items.push_back(item);
    }
    for (TikTokToePlayer* player : Players)
        std::ranges::sort(player->items, {}, &TikTakToeItem::index);
    return true;
}

int TikTokToeManager::firstSeat() const { return OfflineLogic->GetStartTurn(); }

void TikTokToeManager::begin(int) {
    if (isOnline())
        network->SendReadyToServer();
    else
        GetResult();
}

bool TikTokToeManager::IsOwnTurn() const { return isYourTurn() && !TableBlocker; }

void TikTokToeManager::ChangeTurn() {
    set(Turn, isOnline() ? int(network->turn) : int(OfflineLogic->Turn));
    if (isOnline()) {
        StartTimer();
    } else if (Turn != Logic::none) {
        TikTokToePlayer& player = *Players[size_t(Turn)];
        player.startRoutine(player.PlayBot());
    }
}

void TikTokToeManager::GetResult() {
    if (!isOnline()) ChangeTurn();
}

void TikTokToeManager::StartTimer() {
    if (isYourTurn())
        startClock();
    else
        stopClock();
}

void TikTokToeManager::ShowMove() {
    m_move.stop();
    isMarkMoving = true;
    m_move = startRoutine([this]() -> host::Routine {
        co_await host::seconds(0.3);
        isMarkMoving = false;
        PlaySound(Cell_Click, 0.15);
    });
}

host::Routine TikTokToeManager::CheckWinGame() {
    if (OfflineLogic->FinishMatch == Logic::none) {
        GetResult();
        co_return;
    }
    set(TableBlocker, true);
    Players[Logic::X]->BotPower = false;
    co_await SetWinArrow(OfflineLogic->PassRoundArrow, 1);
    vectory->EndGameState(OfflineLogic->FinishMatch);
    vectory->object()->setActive(true);
    if (OfflineLogic->FinishGame != Logic::none) {
        ChangeTurn();
        co_return;
    }
    co_await host::seconds(1);
    RestartRound();
    co_await host::seconds(1);
    set(TableBlocker, false);
    Players[Logic::X]->BotPower = true;
    ChangeTurn();
}

host::Routine TikTokToeManager::SetWinArrow(int index, double WaitTime) {
    if (index < 0 || index >= int(Logic::winModles.size())) co_return; // a match may end without a line
    set(m_winLine, index);
    co_await host::seconds(WaitTime);
    set(m_winLine, -1);
}

void TikTokToeManager::RestartRound() {
    for (TikTokToePlayer* player : Players)
        player->TakeMarksBack(true);
    for (TikTokToeCell* cell : cells)
        cell->RestartCell();
    Table::logEvent(isOnline() ? ":Game:Online:Round" : ":Game:Offline:Round");
    SetScores();
    vectory->object()->setActive(false);
}

void TikTokToeManager::SetScores() {
    Players[Logic::O]->set(Players[Logic::O]->Score,
                           isOnline() ? network->Player_1_Score : OfflineLogic->Players[Logic::O].Score);
    Players[Logic::X]->set(Players[Logic::X]->Score,
                           isOnline() ? network->Player_2_Score : OfflineLogic->Players[Logic::X].Score);
}

QList<quint8> TikTokToeManager::cellsvalue() const {
    QList<quint8> values;
    for (const TikTokToeCell* cell : cells)
        values.append(cell->CellMode);
    return values;
}
