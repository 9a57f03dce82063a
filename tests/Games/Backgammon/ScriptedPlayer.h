#pragma once

#include "GameLogic/Random.h"
#include "Games/Backgammon/Dice/backgamon_dicemanager.h"
#include "Games/Backgammon/Panels/backgamon_Douve.h"
#include "Games/Backgammon/backgamon_manager.h"
#include "InputDriver.h"

#include <QQuickItem>

//! Plays a side by chance, by taps on what the table offers, and changes its mind now and then.
class ScriptedPlayer {
public:
    ScriptedPlayer(InputDriver& user, std::uint64_t seed) : m_user(user), m_random(seed) {}

    void act() {
        const backgamon_manager& table = *backgamon_manager::head;
        const backgamon_dicemanager& dice = *table.DiceManager;
        const backgamon_Douve& cube = *table.panel_douve;
        const auto can = [](const QObject& part, const char* deed) { return part.property(deed).toBool(); };
        if (table.Nut_Movementing || dice.isUndoing() || dice.isRolling()) return;
        if (can(cube, "questionShown")) return tap(oneIn(4) ? "رد" : "قبول");
        if (can(cube, "offerShown")) return can(cube, "isWaiting") ? void() : tap("دوبل");
        if (can(cube, "buttonShown") && oneIn(10)) return tap("cube");
        if (can(dice, "canRoll")) return tap("mainButton");
        if (can(dice, "canUndo") && oneIn(12)) return tap("undoButton");
        if (can(dice, "canSwap") && oneIn(4)) return tap("swapDice");
        std::vector<const backgamon_line*> offered;
        for (const backgamon_line* line : table.AllLines())
            if (line->isOffered()) offered.push_back(line);
        if (!offered.empty())
            return m_user.click(offered[size_t(m_random.range(0, int(offered.size())))]->object());
        if (can(dice, "canFinish")) tap("mainButton");
    }

private:
    bool oneIn(int chances) { return m_random.range(0, chances) == 0; }
    void tap(const char* name) { EXPECT_TRUE(m_user.click(QString::fromUtf8(name))) << name; }

    InputDriver& m_user;
    gamelogic::SeededRandom m_random;
};
