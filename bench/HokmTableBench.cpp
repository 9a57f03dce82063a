#include "Core/App/VelkManager.h"
#include "DevTools/Tables/PracticeTable.h"
#include "Games/Hokm/HokmeManager.h"
#include "Games/Hokm/Panels/HokmeTurnPanel.h"
#include "SteppedApp.h"

//! The main thread's work for each frame while thirteen cards are dealt, drawing included: first cards that
//! were never seen before.
static std::vector<double> frameTimes() {
    SteppedApp app;
    if (!app.hasStarted()) return {};
    PracticeTable::open(QStringLiteral("Hokm"), 100, 4);
    VelkManager::Instance()->userData->user->SoundEffect = VelkManager::Instance()->userData->user->Music =
        false;
    for (int i = 0; i < 1000 && (!HokmeManager::_head || !HokmeManager::_head->gameShown); ++i)
        app.frame();
    if (!HokmeManager::_head) return {};
    HokmeManager::_head->turn_panel->object()->setActive(false); // or the game would go on by itself

    std::vector<double> times;
    for (int deal = 0; deal < 8; ++deal) {
        HokmeManager::_head->RestartCards();
        app.frame();
        HokmeManager::_head->SetPlayersCard(13);
        for (int i = 0; i < 100; ++i)
            times.push_back(app.frame());
    }
    return times;
}

static void CardsAreDealt(benchmark::State& state, double share) {
    static const std::vector<double> times = frameTimes();
    reportShare(state, times, share);
}
BENCHMARK_CAPTURE(CardsAreDealt, median, 0.5)->UseManualTime()->Iterations(1);
BENCHMARK_CAPTURE(CardsAreDealt, slowest_percent, 0.99)->UseManualTime()->Iterations(1);
BENCHMARK_CAPTURE(CardsAreDealt, slowest, 1)->UseManualTime()->Iterations(1);
