#pragma once

#include "Games/Mensch/MenschManager.h"
#include "Games/Mensch/MenschNut.h"
#include "Games/SnakesAndLadders/SnakeAndLaddersManager.h"
#include "Games/TicTacToe/TikTokToeCell.h"
#include "Games/TicTacToe/TikTokToeManager.h"
#include "InputDriver.h"

//! Taps what a board game offers the user now: the die, a lit nut, a free cell.
inline void tapOnBoard(InputDriver& user) {
    if (const auto* snakes = SnakeAndLaddersManager::Head.get(); snakes && snakes->canRoll())
        user.click("die");
    if (const auto* mensch = MenschManager::head.get()) {
        if (mensch->canRoll()) user.click("die");
        for (const MenschNut* nut : mensch->Nuts)
            if (mensch->canMove() && nut->Glow) {
                user.click(QStringLiteral("nut%1").arg(nut->Nutindex()));
                break;
            }
    }
    if (const auto* tictactoe = TikTokToeManager::head.get(); tictactoe && tictactoe->IsOwnTurn()) {
        // By chance: the bot answers the same moves in the same way, for ever
        static gamelogic::SeededRandom random(3);
        const int cell = random.range(0, 9);
        if (!tictactoe->cells[size_t(cell)]->clicked()) user.click(QStringLiteral("cell%1").arg(cell));
    }
}
