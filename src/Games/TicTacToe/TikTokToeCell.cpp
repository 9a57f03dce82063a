#include "Games/TicTacToe/TikTokToeCell.h"

#include "Games/TicTacToe/TikTakToeItem.h"
#include "Games/TicTacToe/TikTokToeManager.h"
#include "Games/TicTacToe/TikTokToeNetwork.h"
#include "Games/TicTacToe/TikTokToePlayer.h"
#include "Logging/VelkLog.h"

#include <algorithm>

using Logic = gamelogic::TikTokToeLogic;

void TikTokToeCell::Tap() {
    const TikTokToeManager& head = *TikTokToeManager::head;
    const bool isAsking = head.isOnline() && head.network->isAsking();
    if (head.IsOwnTurn() && !isAsking) OnClick();
}

void TikTokToeCell::OnClick() {
    TikTokToeManager& head = *TikTokToeManager::head;
    if (head.isOnline()) {
        head.network->SendAction(head.ownChairNumber(), index);
        return;
    }
    if (clicked()) return;
    const quint8 result = head.OfflineLogic->GetCellClick(quint8(index));
    if (result == Logic::none) return;
    Getvalue(result);
    head.startRoutine(head.CheckWinGame());
}

void TikTokToeCell::Getvalue(quint8 result, bool itemMoving) {
    if (result >= Logic::none) return;
    TikTokToeManager& head = *TikTokToeManager::head;
    TikTokToePlayer& player = *head.Players[result];
    const auto mark = std::ranges::find(player.items, true, &TikTakToeItem::ReadyForMovement);
    if (mark == player.items.end()) {
        VelkLog::Error(QStringLiteral("> item not found"));
        return;
    }
    (*mark)->MoveToCell(*this, itemMoving);
    CellMode = result;
    player.AddCell(index);
    head.set(head.TableBlocker, false);
}

void TikTokToeCell::RestartCell() {
    set(Glow, false);
    CellMode = Logic::none;
    item = nullptr;
}
