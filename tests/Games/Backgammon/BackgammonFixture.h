#pragma once

#include "Core/App/Application.h"
#include "Core/App/VelkManager.h"
#include "DevTools/PracticeTable.h"
#include "GameLogic/Backgammon/BackgamonLogic_DiceManager.h"
#include "GameLogic/Random.h"
#include "Games/Back_Gammon/Dice/backgamon_dicemanager.h"
#include "Games/Back_Gammon/backgamon_manager.h"
#include "Games/Back_Gammon/backgamon_player.h"
#include "InputDriver.h"
#include "QtPrinters.h"

#include <gtest/gtest.h>

//! The whole app, stepped by hand, with a backgammon table on top of the lobby.
class BackgammonTest : public testing::Test {
protected:
    BackgammonTest() { EXPECT_TRUE(app.start()); }

    void open(int points) {
        PracticeTable::open(QStringLiteral("Backgammon"), points);
        ASSERT_TRUE(user.waitFor([] { return backgamon_manager::head != nullptr; }));
        table().random.source = &random;
        // Silence costs no time
        VelkManager::Instance()->userData->user->SoundEffect = false;
        VelkManager::Instance()->userData->user->Music = false;
    }
    //! Keeps what the screen shows, where $VELK_SCREENSHOTS names a folder.
    void shoot(const char* name) {
        if (const QString folder = qEnvironmentVariable("VELK_SCREENSHOTS"); !folder.isEmpty())
            user.screenshot(QStringLiteral("%1/backgammon-%2.png").arg(folder, QLatin1String(name)));
    }
    backgamon_manager& table() { return *backgamon_manager::head; }
    backgamon_dicemanager& dice() { return *table().DiceManager; }

    gamelogic::SeededRandom random{7};
    Application app{host::FrameLoop::Mode::ByHand};
    InputDriver user{app.window()};
};
