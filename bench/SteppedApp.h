#pragma once

#include "App/Application.h"
#include "Logging/VelkLog.h"

#include <benchmark/benchmark.h>

#include <QGuiApplication>
#include <QTemporaryDir>

#include <algorithm>
#include <ctime>
#include <functional>
#include <vector>

//! The app on a fresh device, one frame at a time. One a process.
class SteppedApp {
public:
    //! `prepare` runs before the app starts, when there is a Qt application already.
    explicit SteppedApp(const std::function<void()>& prepare = [] {}) {
        prepare();
        m_hasStarted = m_app.start();
        QCoreApplication::processEvents(); // the window comes up
        VelkLog::SetEnableLogs(false);
    }

    bool hasStarted() const { return m_hasStarted; }

    //! A frame that nobody looks at.
    void skip() { m_app.loop().step(1 / 60.); }
    //! Steps and draws a frame. Gives the main thread's work for it in seconds of processor time, which other
    //! programs on the machine don't stretch.
    double frame() {
        const double before = workSoFar();
        skip();
        // Drawn here and now, not when the window system gets to it
        QEvent draw(QEvent::UpdateRequest);
        QCoreApplication::sendEvent(&m_app.window(), &draw);
        return workSoFar() - before;
    }

private:
    struct Process {
        Process() {
            qputenv("VELK_DATA_DIR", data.path().toLocal8Bit());
            Application::prepareProcess();
        }
        QTemporaryDir data;
    };

    static double workSoFar() {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
    }

    Process m_process;
    int m_argc = 1;
    char m_name[6] = "bench";
    char* m_argv[2] = {m_name, nullptr};
    QGuiApplication m_gui{m_argc, m_argv};
    Application m_app{host::FrameLoop::Mode::ByHand};
    bool m_hasStarted = false;
};

//! Reports the frame time that this share of all frames doesn't exceed.
inline void reportShare(benchmark::State& state, std::vector<double> times, double share) {
    if (times.empty()) return state.SkipWithError("there was nothing to measure");
    std::ranges::sort(times);
    for ([[maybe_unused]] auto _ : state)
        state.SetIterationTime(times[size_t(share * double(times.size() - 1))]);
}
