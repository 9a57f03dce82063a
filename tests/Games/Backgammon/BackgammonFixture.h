#pragma once

#include "Core/App/Application.h"
#include "Core/App/VelkManager.h"
#include "DevTools/Tables/PracticeTable.h"
#include "GameLogic/Backgammon/BackgamonLogic_DiceManager.h"
#include "GameLogic/Random.h"
#include "Games/Back_Gammon/Dice/backgamon_dicemanager.h"
#include "Games/Back_Gammon/backgamon_manager.h"
#include "Games/Back_Gammon/backgamon_player.h"
#include "InputDriver.h"
#include "QtPrinters.h"
#include "UI/Popups/PopupManager.h"

#include <gtest/gtest.h>

//! The whole app, stepped by hand, with a backgammon table on top of the lobby.
class BackgammonTest : public testing::Test {
protected:
    BackgammonTest() { EXPECT_TRUE(app.start()); }

    void open(int points) { enter(PracticeTable::makeRoom(points)); }
    void enter(const std::shared_ptr<Room>& room) {
        PracticeTable::enter(QStringLiteral("Backgammon"), room);
        ASSERT_TRUE(user.waitFor([] { return backgamon_manager::head != nullptr; }));
        table().random.source = &random;
        // The lobby has no server here, and may have said so just before
        PopupManager::Instance()->HideAllPopups();
        // Silence costs no time
        VelkManager::Instance()->userData->user->SoundEffect = false;
        VelkManager::Instance()->userData->user->Music = false;
    }
    //! Keeps what the screen shows, where $VELK_SCREENSHOTS names a folder.
    void shoot(const char* name) {
        if (const QString folder = qEnvironmentVariable("VELK_SCREENSHOTS"); !folder.isEmpty())
            user.screenshot(QStringLiteral("%1/backgammon-%2.png").arg(folder, QLatin1String(name)));
    }
    //! Checkers of all lines, trays and bars, as the rules model tells them.
    QList<QList<QList<int>>> checkers() {
        QList<QList<QList<int>>> all;
        for (const auto* group : {&table().lines, &table().Win_lines, &table().Die_lines}) {
            all.append(QList<QList<int>>());
            for (const backgamon_line* line : *group) {
                all.last().append(QList<int>());
                for (const backgamon_nut* nut : line->nuts)
                    all.last().last().append(nut->Index);
            }
        }
        return all;
    }
    backgamon_manager& table() { return *backgamon_manager::head; }
    backgamon_dicemanager& dice() { return *table().DiceManager; }

    gamelogic::SeededRandom random{7};
    Application app{host::FrameLoop::Mode::ByHand};
    InputDriver user{app.window()};
};
