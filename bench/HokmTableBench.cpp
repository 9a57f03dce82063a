#include "App/Application.h"
#include "Core/App/VelkManager.h"
#include "DevTools/Tables/PracticeTable.h"
#include "Games/Hokm/HokmeManager.h"
#include "Games/Hokm/Panels/HokmeTurnPanel.h"
#include "Logging/VelkLog.h"

#include <benchmark/benchmark.h>

#include <QGuiApplication>
#include <QTemporaryDir>

#include <algorithm>
#include <ctime>

//! Processor time of this thread, which other programs on the machine don't stretch.
static double workSoFar() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

//! The main thread's work for each frame while thirteen cards are dealt, drawing included: first cards that
//! were never seen before.
static std::vector<double> frameTimes() {
    static const QTemporaryDir data;
    qputenv("VELK_DATA_DIR", data.path().toLocal8Bit());
    Application::prepareProcess();
    static int argc = 1;
    static char name[] = "bench", *argv[] = {name, nullptr};
    QGuiApplication gui(argc, argv);
    Application app(host::FrameLoop::Mode::ByHand);
    if (!app.start()) return {};
    QCoreApplication::processEvents(); // the window comes up
    VelkLog::SetEnableLogs(false);
    PracticeTable::open(QStringLiteral("Hokm"), 100, 4);
    VelkManager::Instance()->userData->user->SoundEffect = VelkManager::Instance()->userData->user->Music =
        false;
    const auto frame = [&] {
        app.loop().step(1 / 60.);
        // Drawn here and now, not when the window system gets to it
        QEvent draw(QEvent::UpdateRequest);
        QCoreApplication::sendEvent(&app.window(), &draw);
    };
    for (int i = 0; i < 1000 && (!HokmeManager::_head || !HokmeManager::_head->GamePanel); ++i)
        frame();
    if (!HokmeManager::_head) return {};
    HokmeManager::_head->turn_panel->object()->setActive(false); // or the game would go on by itself

    std::vector<double> times;
    for (int deal = 0; deal < 8; ++deal) {
        HokmeManager::_head->RestartCards();
        frame();
        HokmeManager::_head->SetPlayersCard(13);
        for (int i = 0; i < 100; ++i) {
            const double before = workSoFar();
            frame();
            times.push_back(workSoFar() - before);
        }
    }
    std::ranges::sort(times);
    return times;
}

static void CardsAreDealt(benchmark::State& state, double share) {
    static const std::vector<double> times = frameTimes();
    if (times.empty()) return state.SkipWithError("there is no table");
    for ([[maybe_unused]] auto _ : state)
        state.SetIterationTime(times[size_t(share * double(times.size() - 1))]);
}
BENCHMARK_CAPTURE(CardsAreDealt, median, 0.5)->UseManualTime()->Iterations(1);
BENCHMARK_CAPTURE(CardsAreDealt, slowest_percent, 0.99)->UseManualTime()->Iterations(1);
BENCHMARK_CAPTURE(CardsAreDealt, slowest, 1)->UseManualTime()->Iterations(1);
