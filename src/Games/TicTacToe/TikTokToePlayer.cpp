#include "Games/TicTacToe/TikTokToePlayer.h"

#include "GameLogic/TicTacToe/TikTokToeLogicBot.h"
#include "Games/TicTacToe/TikTakToeItem.h"
#include "Games/TicTacToe/TikTokToeCell.h"
#include "Games/TicTacToe/TikTokToeManager.h"
#include "Logging/VelkLog.h"

using Logic = gamelogic::TikTokToeLogic;

void TikTokToePlayer::AddCell(int cellindex) {
    TikTokToeManager& head = *TikTokToeManager::head;
    playerCell.append(cellindex);
    if (playerCell.size() > Logic::MarksOfAPlayer) head.cells[size_t(playerCell.takeFirst())]->RestartCell();
    if (playerCell.size() == Logic::MarksOfAPlayer && head.ownChair() == seat) {
        TikTokToeCell& next = *head.cells[size_t(playerCell.first())];
        next.set(next.Glow, true);
    }
}

void TikTokToePlayer::SetReadyItemForMove(int Itemindex) {
    for (TikTakToeItem* item : items)
        item->ReadyForMovement = item->index == (Itemindex + 1) % Logic::MarksOfAPlayer;
}

host::Routine TikTokToePlayer::PlayBot() {
    TikTokToeManager& head = *TikTokToeManager::head;
    if (head.isOnline() || !BotPower || head.Turn != seat) co_return;
    head.set(head.TableBlocker, true);
    co_await host::seconds(1);
    Logic& logic = *head.OfflineLogic;
    const quint8 cell = logic.bot->Play(logic.Cells, logic.Players[Logic::X].PlayerCells,
                                        logic.Players[Logic::O].PlayerCells);
    VelkLog::Log(QStringLiteral("Bot Play : %1").arg(cell));
    head.cells[cell]->OnClick();
}

void TikTokToePlayer::TakeMarksBack(bool Moving) {
    playerCell.clear();
    for (TikTakToeItem* item : items)
        item->Rest(Moving);
}
