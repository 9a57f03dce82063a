#include "Host/Frame/Routine.h"

#include "Host/Frame/FrameLoop.h"
#include "Host/Scene/Guarded.h"
#include "Host/Scene/SceneComponent.h"

#include <algorithm>

namespace host {

namespace detail {

struct RoutineRun {
    enum class Wait { None, Frame, EndOfFrame, Time, RealTime, Condition, Other };

    QPointer<SceneComponent> owner;
    std::shared_ptr<void> keptAlive;
    std::vector<Routine::Handle> stack; // the innermost routine is last
    Wait wait = Wait::None;
    qint64 armedFrame = 0;
    quint64 armedSerial = 0;
    double due = 0;
    std::function<bool()> condition;
    std::shared_ptr<RoutineRun> other;
    std::exception_ptr nestedError;
    bool nestedPushed = false;
    bool executing = false;
    bool stopped = false;
    bool done = false;

    void arm(Wait kind) {
        static quint64 serial = 0;
        wait = kind;
        armedSerial = ++serial;
        armedFrame = FrameLoop::instance()->clock().frame();
    }
    void end() {
        done = true;
        while (!stack.empty()) {
            const auto innermost = stack.back();
            stack.pop_back();
            innermost.destroy();
        }
        condition = {};
        other = {};
        keptAlive = {};
    }
    void stop() {
        stopped = true;
        if (!executing && !done) end();
    }
};

} // namespace detail

using Run = detail::RoutineRun;

bool RoutineHandle::isRunning() const { return m_run && !m_run->done && !m_run->stopped; }

void RoutineHandle::stop() {
    // ending a run may destroy the object that holds this handle
    if (const auto run = m_run) run->stop();
}

void Routine::Wait::await_resume() const {
    if (run->nestedError) std::rethrow_exception(std::exchange(run->nestedError, {}));
}

Routine::Wait Routine::promise_type::await_transform(NextFrame) {
    run->arm(Run::Wait::Frame);
    return {run};
}

Routine::Wait Routine::promise_type::await_transform(EndOfFrame) {
    run->arm(Run::Wait::EndOfFrame);
    return {run};
}

Routine::Wait Routine::promise_type::await_transform(Seconds wait) {
    const FrameClock& clock = FrameLoop::instance()->clock();
    run->arm(wait.real ? Run::Wait::RealTime : Run::Wait::Time);
    run->due = (wait.real ? clock.unscaledTime() : clock.time()) + wait.seconds;
    return {run};
}

Routine::Wait Routine::promise_type::await_transform(const Until& wait) {
    run->arm(Run::Wait::Condition);
    run->condition = wait.condition;
    return {run};
}

Routine::Wait Routine::promise_type::await_transform(Routine&& nested) {
    const auto handle = std::exchange(nested.m_handle, {});
    handle.promise().run = run;
    run->stack.push_back(handle);
    run->nestedPushed = true;
    return {run};
}

Routine::Wait Routine::promise_type::await_transform(const RoutineHandle& other) {
    run->arm(Run::Wait::Other);
    run->other = other.m_run;
    return {run};
}

Routines::~Routines() {
    for (const auto& run : std::exchange(m_runs, {}))
        if (!run->done) run->end();
}

RoutineHandle Routines::start(SceneComponent* owner, Routine routine, std::shared_ptr<void> keptAlive) {
    auto made = std::make_shared<Run>();
    made->owner = owner;
    made->keptAlive = std::move(keptAlive);
    const auto handle = std::exchange(routine.m_handle, {});
    if (!handle) return {};
    handle.promise().run = made.get();
    made->stack.push_back(handle);
    m_runs.push_back(made);
    run(*made);
    return RoutineHandle(made);
}

void Routines::run(Run& run) {
    run.executing = true;
    while (!run.stack.empty()) {
        const auto innermost = run.stack.back();
        run.wait = Run::Wait::None;
        run.nestedPushed = false;
        innermost.resume();
        if (innermost.done()) {
            const std::exception_ptr error = innermost.promise().error;
            run.stack.pop_back();
            innermost.destroy();
            if (!error) {
                if (run.stopped) break;
                continue; // the routine that awaited it goes on at once
            }
            if (run.stack.empty() || run.stopped) {
                guarded("routine", run.owner, [&] { std::rethrow_exception(error); });
                break;
            }
            run.nestedError = error;
        } else if (run.stopped || !run.nestedPushed) {
            break;
        }
    }
    run.executing = false;
    if (run.stopped || run.stack.empty()) run.end();
}

void Routines::runDue() {
    const FrameClock& clock = FrameLoop::instance()->clock();
    const auto count = m_runs.size(); // those started meanwhile wait for the next frame
    constexpr double rounding = 1e-9; // sums of frame times must not miss a deadline by their last bit
    for (size_t i = 0; i < count; ++i) {
        const auto run = m_runs[i];
        if (run->done || run->executing || run->armedFrame >= clock.frame()) continue;
        bool due = false;
        switch (run->wait) {
        case Run::Wait::Frame:
            due = true;
            break;
        case Run::Wait::Time:
            due = clock.time() + rounding >= run->due;
            break;
        case Run::Wait::RealTime:
            due = clock.unscaledTime() + rounding >= run->due;
            break;
        case Run::Wait::Other:
            due = !run->other || run->other->done;
            break;
        case Run::Wait::Condition:
            if (!guarded("routine condition", run->owner, [&] { due = run->condition(); })) run->stop();
            break;
        case Run::Wait::EndOfFrame:
        case Run::Wait::None:
            break;
        }
        if (due && !run->done) this->run(*run);
    }
    sweep();
}

void Routines::runEndOfFrame() {
    quint64 newest = 0;
    for (const auto& run : m_runs)
        newest = std::max(newest, run->armedSerial);
    const auto count = m_runs.size();
    for (size_t i = 0; i < count; ++i) {
        const auto run = m_runs[i];
        if (!run->done && run->wait == Run::Wait::EndOfFrame && run->armedSerial <= newest) this->run(*run);
    }
    sweep();
}

void Routines::stopOwnedBy(const SceneComponent* owner) {
    const auto count = m_runs.size();
    for (size_t i = 0; i < count && i < m_runs.size(); ++i)
        if (const auto run = m_runs[i]; run->owner == owner && !run->done) run->stop();
}

void Routines::sweep() {
    std::erase_if(m_runs, [](const auto& run) { return run->done; });
}

} // namespace host
