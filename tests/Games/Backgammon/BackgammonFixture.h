#pragma once

#include "GameLogic/Backgammon/BackgamonLogic_DiceManager.h"
#include "Games/Backgammon/Dice/backgamon_dicemanager.h"
#include "Games/Backgammon/backgamon_manager.h"
#include "Games/Backgammon/backgamon_player.h"
#include "Games/Shared/TableFixture.h"

//! A backgammon table.
class BackgammonTest : public TableTest {
protected:
    void open(int points) {
        enter("Backgammon", PracticeTable::makeRoom(points));
        manager().random.source = &random;
    }
    //! Checkers of all lines, trays and bars, as the rules model tells them.
    QList<QList<QList<int>>> checkers() {
        QList<QList<QList<int>>> all;
        for (const auto* group : {&manager().lines, &manager().Win_lines, &manager().Die_lines}) {
            all.append(QList<QList<int>>());
            for (const backgamon_line* line : *group) {
                all.last().append(QList<int>());
                for (const backgamon_nut* nut : line->nuts)
                    all.last().last().append(nut->Index);
            }
        }
        return all;
    }
    backgamon_manager& manager() { return *backgamon_manager::head; }
    backgamon_dicemanager& dice() { return *manager().DiceManager; }
};
