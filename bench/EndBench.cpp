#include "App/Application.h"
#include "Lobby/Startup/StalledProvider.h"
#include "Logging/VelkLog.h"
#include "QtApplication.h"

#include <benchmark/benchmark.h>

#include <QTest>

//! From the wish to quit until the app is gone, while a marketing service doesn't answer. Should be under 2
//! s.
static void EndBesideAStalledService(benchmark::State& state) {
    makeQtApplication();
    std::optional<Application> app(std::in_place);
    if (!app->start()) return state.SkipWithError("the app didn't start");
    VelkLog::SetEnableLogs(false);
    QTest::qWait(1000);
    const auto stalled = trackToStalledProvider();
    if (!QTest::qWaitFor([&] { return stalled->isCalled; }, 10000))
        return state.SkipWithError("the service was never called");
    for ([[maybe_unused]] auto _ : state) {
        app->loop().dispatchQuit();
        app.reset();
    }
}

BENCHMARK(EndBesideAStalledService)->Iterations(1);
