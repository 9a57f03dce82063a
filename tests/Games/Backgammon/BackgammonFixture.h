#pragma once

#include "Core/App/Application.h"
#include "DevTools/PracticeTable.h"
#include "GameLogic/Backgammon/BackgamonLogic_DiceManager.h"
#include "GameLogic/Random.h"
#include "Games/Back_Gammon/Dice/backgamon_dicemanager.h"
#include "Games/Back_Gammon/Panels/backgamon_Reset.h"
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
    }
    backgamon_manager& table() { return *backgamon_manager::head; }
    backgamon_dicemanager& dice() { return *table().DiceManager; }

    Application app{host::FrameLoop::Mode::ByHand};
    InputDriver user{app.window()};
};
