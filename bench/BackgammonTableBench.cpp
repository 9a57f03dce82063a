#include "App/Application.h"
#include "Core/App/VelkManager.h"
#include "DevTools/Tables/PracticeTable.h"
#include "Games/Backgammon/Dice/backgamon_dicemanager.h"
#include "Games/Backgammon/backgamon_manager.h"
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

//! The main thread's work for each frame of a game against the bot in which a checker flies, drawing
//! included.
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
    PracticeTable::open(QStringLiteral("Backgammon"), 100);

    // Heard on a thread of its own, except in a loop that is stepped by hand
    VelkManager::Instance()->userData->user->SoundEffect = VelkManager::Instance()->userData->user->Music =
        false;

    std::vector<double> times;
    for (int frame = 0; times.size() < 3000 && frame < 400000; ++frame) {
        const backgamon_manager* table = backgamon_manager::head;
        const bool flies = table && table->Nut_Movementing;
        const double before = workSoFar();
        app.loop().step(1 / 60.);
        if (flies) {
            // Drawn here and now, not when the window system gets to it
            QEvent draw(QEvent::UpdateRequest);
            QCoreApplication::sendEvent(&app.window(), &draw);
            times.push_back(workSoFar() - before);
        }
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
    std::ranges::sort(times);
    return times;
}

static void CheckersFly(benchmark::State& state, double share) {
    static const std::vector<double> times = frameTimes();
    if (times.empty()) return state.SkipWithError("no checker has moved");
    for ([[maybe_unused]] auto _ : state)
        state.SetIterationTime(times[size_t(share * double(times.size() - 1))]);
}
BENCHMARK_CAPTURE(CheckersFly, median, 0.5)->UseManualTime()->Iterations(1);
BENCHMARK_CAPTURE(CheckersFly, slowest_percent, 0.99)->UseManualTime()->Iterations(1);
