#pragma once

#include "BackgammonFixture.h"
#include "Games/Backgammon/Panels/backgamon_Douve.h"

//! Plays a side by chance through what the table offers, and changes its mind now and then.
class ScriptedPlayer {
public:
    explicit ScriptedPlayer(std::uint64_t seed) : m_random(seed) {}

    void act(backgamon_manager& table) {
        backgamon_dicemanager& dice = *table.DiceManager;
        const auto can = [&dice](const char* deed) { return dice.property(deed).toBool(); };
        if (table.Nut_Movementing || dice.isUndoing()) return;
        backgamon_Douve& cube = *table.panel_douve;
        if (cube.property("questionShown").toBool())
            return m_random.range(0, 4) == 0 ? cube.RejectDouve() : cube.AcceptDouve();
        if (cube.property("buttonShown").toBool() && m_random.range(0, 10) == 0) return cube.SendDouve();
        if (can("canRoll")) return dice.StartTakeDiceAnimation();
        if (can("canUndo") && m_random.range(0, 12) == 0) return dice.Click_Undo();
        if (can("canSwap") && m_random.range(0, 4) == 0) dice.Change_DiceSelect();
        std::vector<backgamon_line*> offered;
        for (backgamon_line* line : table.AllLines())
            if (line->isOffered()) offered.push_back(line);
        if (!offered.empty())
            return offered[size_t(m_random.range(0, int(offered.size())))]->RequestToClick();
        if (can("canFinish")) dice.Click_Done();
    }

private:
    gamelogic::SeededRandom m_random;
};
