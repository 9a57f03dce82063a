#pragma once

#ifndef Q_MOC_RUN // moc cannot parse concepts
#include <coroutine>
#endif
#include <exception>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace host {

class SceneComponent;
class Routine;

//! Waits of a routine, each used as `co_await nextFrame();` and so on.
struct NextFrame {};
struct EndOfFrame {};
struct Seconds {
    double seconds;
    bool real;
};
struct Until {
    std::function<bool()> condition;
    explicit Until(std::function<bool()> test) : condition(std::move(test)) {}
};

inline NextFrame nextFrame() { return {}; }
inline EndOfFrame endOfFrame() { return {}; }
//! Scaled time.
inline Seconds seconds(double value) { return {value, false}; }
inline Seconds realSeconds(double value) { return {value, true}; }
//! Tested once a frame, first in the next one.
inline Until until(std::function<bool()> condition) { return Until(std::move(condition)); }

namespace detail {
struct RoutineRun;
}

//! Tells of and stops one run of a routine.
class RoutineHandle {
public:
    RoutineHandle() = default;
    bool isRunning() const;
    //! The segment that runs right now, if any, completes; nothing after its next wait runs.
    void stop();

private:
    friend class Routines;
    friend class Routine;
    explicit RoutineHandle(std::shared_ptr<detail::RoutineRun> run) : m_run(std::move(run)) {}
    std::shared_ptr<detail::RoutineRun> m_run;
};

//! A timed routine: a coroutine that spreads work over frames.
//! Nothing runs until a component starts it or another routine awaits it.
class [[nodiscard]] Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine(Routine&& other) noexcept : m_handle(std::exchange(other.m_handle, {})) {}
    Routine& operator=(Routine&&) = delete;
    ~Routine() {
        if (m_handle) m_handle.destroy();
    }

    struct Wait {
        detail::RoutineRun* run;
        bool await_ready() const noexcept { return false; }
        void await_suspend(std::coroutine_handle<>) const noexcept {}
        void await_resume() const;
    };

    struct promise_type {
        detail::RoutineRun* run = nullptr;
        std::exception_ptr error;

        Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { error = std::current_exception(); }

        Wait await_transform(NextFrame);
        Wait await_transform(EndOfFrame);
        Wait await_transform(Seconds wait);
        Wait await_transform(const Until& wait);
        //! Runs the other routine inside this one; an exception of it comes out of the `co_await`.
        Wait await_transform(Routine&& nested);
        //! Waits until a routine that was started on its own has ended.
        Wait await_transform(const RoutineHandle& other);
    };

private:
    friend class Routines;
    explicit Routine(Handle handle) : m_handle(handle) {}
    Handle m_handle;
};

//! Runs the routines of all components; part of the frame loop.
class Routines {
public:
    ~Routines();

    RoutineHandle start(SceneComponent* owner, Routine routine, std::shared_ptr<void> keptAlive);
    void stopOwnedBy(const SceneComponent* owner);

    //! Resumes what is due in this frame, in the order in which the routines were started.
    void runDue();
    void runEndOfFrame();

private:
    void run(detail::RoutineRun& run);
    void sweep();

    std::vector<std::shared_ptr<detail::RoutineRun>> m_runs;
};

} // namespace host
