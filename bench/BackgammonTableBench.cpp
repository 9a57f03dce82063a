#include "Core/App/VelkManager.h"
#include "DevTools/Tables/PracticeTable.h"
#include "Games/Backgammon/Dice/backgamon_dicemanager.h"
#include "Games/Backgammon/backgamon_manager.h"
#include "SteppedApp.h"

//! The main thread's work for each frame of a game against the bot in which a checker flies, drawing
//! included.
static std::vector<double> frameTimes() {
    SteppedApp app;
    if (!app.hasStarted()) return {};
    PracticeTable::open(QStringLiteral("Backgammon"), 100);

    // Heard on a thread of its own, except in a loop that is stepped by hand
    VelkManager::Instance()->userData->user->SoundEffect = VelkManager::Instance()->userData->user->Music =
        false;

    std::vector<double> times;
    for (int frame = 0; times.size() < 3000 && frame < 400000; ++frame) {
        const backgamon_manager* table = backgamon_manager::head;
        if (table && table->Nut_Movementing)
            times.push_back(app.frame());
        else
            app.skip();
        if (!table || !table->Panel_game || table->Nut_Movementing) continue;
        backgamon_dicemanager& dice = *table->DiceManager;
        if (dice.property("canRoll").toBool())
            dice.StartTakeDiceAnimation();
        else if (dice.property("canFinish").toBool())
            dice.Click_Done();
        else
            for (backgamon_line* line : table->AllLines())
                if (line->isOffered()) {
                    line->RequestToClick();
                    break;
                }
    }
    return times;
}

static void CheckersFly(benchmark::State& state, double share) {
    static const std::vector<double> times = frameTimes();
    reportShare(state, times, share);
}
BENCHMARK_CAPTURE(CheckersFly, median, 0.5)->UseManualTime()->Iterations(1);
BENCHMARK_CAPTURE(CheckersFly, slowest_percent, 0.99)->UseManualTime()->Iterations(1);
