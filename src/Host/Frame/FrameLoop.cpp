#include "Host/Frame/FrameLoop.h"

#include "Host/Frame/CalmDraw.h"
#include "Host/Scene/Guarded.h"
#include "Host/Scene/SceneComponent.h"
#include "Host/Tasks/MainThread.h"

#include <QAnimationDriver>
#include <QCoreApplication>
#include <QEvent>
#include <QQuickWindow>

#include <algorithm>
#include <atomic>
#include <cmath>

namespace host {

static FrameLoop* theFrameLoop = nullptr;
static std::atomic_bool s_isResting = false, s_isWanted = false;
static bool s_isNextDrawCalm = false;

void drawCalmly() { s_isNextDrawCalm = true; }

//! Lets QML animations follow the frame clock's unscaled time.
class FrameLoop::AnimationDriver final : public QAnimationDriver {
public:
    explicit AnimationDriver(const FrameClock& clock) : m_clock(clock) {}
    qint64 elapsed() const override { return now() - m_startedAt; }

protected:
    void start() override {
        m_startedAt = now();
        QAnimationDriver::start();
    }

private:
    qint64 now() const { return qRound64(m_clock.unscaledTime() * 1000); }
    const FrameClock& m_clock;
    qint64 m_startedAt = 0;
};

FrameLoop::FrameLoop(Mode mode) : m_driver(std::make_unique<AnimationDriver>(m_clock)) {
    Q_ASSERT(!theFrameLoop);
    theFrameLoop = this;
    m_clock.m_running.start();
    if (mode != Mode::RealTime) {
        m_clock.followFrames(mode == Mode::ByHand);
        m_steppedTime.emplace();
    }
    MainThread::setDrivenByFrames(true);
    m_driver->install();
    m_timer.setTimerType(Qt::PreciseTimer);
    connect(&m_timer, &QTimer::timeout, this, &FrameLoop::tick);
}

FrameLoop::~FrameLoop() {
    s_isResting = false;
    MainThread::setDrivenByFrames(false);
    m_driver->uninstall();
    theFrameLoop = nullptr;
}

FrameLoop* FrameLoop::instance() { return theFrameLoop; }

void FrameLoop::start() {
    m_sinceTick.start();
    setTargetFrameRate(m_targetRate);
    if (!m_clock.isSteppedByHand()) m_timer.start();
}

void FrameLoop::setTargetFrameRate(int rate) {
    m_targetRate = rate > 0 ? rate : -1;
    setPace();
}

void FrameLoop::setPace() {
    constexpr int restingRate = 20;
    const int rate = m_targetRate > 0 ? m_targetRate : 60;
    const int interval = std::max(1, 1000 / (s_isResting ? std::min(rate, restingRate) : rate));
    if (m_timer.interval() != interval) m_timer.setInterval(interval); // which starts it anew
}

bool FrameLoop::isResting() const { return s_isResting; }

void FrameLoop::wake() {
    s_isWanted = true;
    if (!s_isResting || !s_isResting.exchange(false)) return;
    const auto setPace = [] {
        if (theFrameLoop) theFrameLoop->setPace();
    };
    if (MainThread::isCurrent())
        setPace();
    else
        QMetaObject::invokeMethod(qApp, setPace, Qt::QueuedConnection);
}

void FrameLoop::stir() {
    m_lastStirred = m_clock.stamp();
    m_isMoving = true;
    wake();
}

void FrameLoop::tick() {
    if (m_clock.isSteppedByHand()) return; // or time would pass twice
    const double seconds = double(m_sinceTick.nsecsElapsed()) * 1e-9;
    m_sinceTick.start();
    s_isWanted = false;
    step(m_steppedTime ? std::min(seconds, longestPatientFrame) : seconds);

    const qint64 now = m_clock.stamp();
    constexpr qint64 quietTime = 1'000'000'000;
    if (m_driver->isRunning()) m_lastStirred = now;
    s_isResting = now - m_lastStirred > quietTime && m_mayRest && m_mayRest();
    // Asked last: another thread may have called meanwhile
    if (s_isWanted) s_isResting = false;
    setPace();
}

void FrameLoop::stepFor(double seconds, double frameSeconds) {
    const auto frames = std::llround(std::ceil(seconds / frameSeconds - 1e-9));
    for (qint64 i = 0; i < frames; ++i)
        step(frameSeconds);
}

void FrameLoop::step(double seconds) {
    if (m_inFrame) return; // an event loop inside a callback must not start a second frame
    m_inFrame = true;
    if (m_clock.isSteppedByHand()) QCoreApplication::sendPostedEvents();
    if (m_steppedTime) m_steppedTime->advance(std::chrono::nanoseconds(qRound64(seconds * 1e9)));

    m_clock.beginFrame(seconds);
    MainThread::drain();
    takeIncoming();
    runPhase(Phase::Clocks);

    m_fixedDebt += m_clock.deltaTime();
    constexpr int mostSteps = 5;
    int steps = 0;
    for (; steps < mostSteps && m_fixedDebt + 1e-9 >= FrameClock::fixedStep; ++steps) {
        m_fixedDebt -= FrameClock::fixedStep;
        forEachShown("fixed step", true, [](SceneComponent* c) { c->onFixedStep(); });
    }
    if (steps == mostSteps) m_fixedDebt = std::fmod(m_fixedDebt, FrameClock::fixedStep);

    startNew();
    forEachShown("frame", true, [](SceneComponent* c) { c->onFrame(); });
    m_routines.runDue();
    runPhase(Phase::Tweens);
    if (m_driver->isRunning()) m_driver->advance();
    forEachShown("late frame", true, [](SceneComponent* c) { c->onLateFrame(); });
    runPhase(Phase::Draw);
    draw();
    m_routines.runEndOfFrame();

    m_inFrame = false;
    std::exchange(m_nextFrame, Completion<>()).complete(); // resumes with the next frame's queue
    emit frameEnded();
    if (m_clock.isSteppedByHand()) QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
}

void FrameLoop::addPhaseWork(Phase phase, QObject* owner, std::function<void()> work) {
    m_phaseWork.push_back({phase, owner, std::move(work)});
}

void FrameLoop::runPhase(Phase phase) {
    for (size_t i = 0; i < m_phaseWork.size(); ++i) {
        if (m_phaseWork[i].phase != phase || !m_phaseWork[i].owner) continue;
        const auto work = m_phaseWork[i].work; // the list may grow under it
        guarded("frame work", m_phaseWork[i].owner, work);
    }
    std::erase_if(m_phaseWork, [](const PhaseWork& work) { return !work.owner; });
}

void FrameLoop::add(SceneComponent* component) { m_incoming.push_back(component); }

void FrameLoop::drop(SceneComponent* component) {
    std::erase(m_incoming, component);
    const auto found = std::find(m_components.begin(), m_components.end(), component);
    if (found == m_components.end()) return;
    if (m_iterating)
        *found = nullptr;
    else
        m_components.erase(found);
}

void FrameLoop::takeIncoming() {
    if (m_iterating) return;
    std::erase(m_components, nullptr);
    for (SceneComponent* component : std::exchange(m_incoming, {})) {
        const auto after = std::upper_bound(
            m_components.begin(), m_components.end(), component->executionOrder(),
            [](int order, const SceneComponent* other) { return order < other->executionOrder(); });
        m_components.insert(after, component);
    }
}

template <class Callback>
void FrameLoop::forEachShown(const char* what, bool startedOnly, Callback&& callback) {
    ++m_iterating;
    for (size_t i = 0; i < m_components.size(); ++i) {
        SceneComponent* component = m_components[i];
        if (!component || !component->m_shown || (startedOnly && !component->m_started)) continue;
        guarded(what, component, [&] { callback(component); });
    }
    --m_iterating;
}

void FrameLoop::startNew() {
    forEachShown("started", false, [](SceneComponent* component) {
        if (std::exchange(component->m_started, true)) return;
        component->onStarted();
    });
}

Completion<> FrameLoop::nextFrame() { return m_nextFrame; }

void FrameLoop::dispatchPause(bool paused) {
    takeIncoming();
    forEachShown("pause", false, [paused](SceneComponent* c) { c->onPause(paused); });
}

void FrameLoop::dispatchFocus(bool focused) {
    takeIncoming();
    forEachShown("focus", false, [focused](SceneComponent* c) { c->onFocus(focused); });
}

void FrameLoop::dispatchQuit() {
    takeIncoming();
    forEachShown("quit", false, [](SceneComponent* c) { c->onQuit(); });
}

void FrameLoop::setWindow(QQuickWindow* window) {
    if (m_window) m_window->removeEventFilter(this);
    m_window = window;
    if (window) window->installEventFilter(this);
}

bool FrameLoop::eventFilter(QObject* watched, QEvent* event) {
    if (watched != m_window) return false;
    if (event->isInputEvent()) stir();
    if (event->type() != QEvent::UpdateRequest || m_drawing || !m_timer.isActive()) return false;
    m_drawRequested = true; // drawn in its phase of the coming frame
    if (std::exchange(s_isNextDrawCalm, false))
        wake();
    else
        stir();
    return true;
}

void FrameLoop::draw() {
    // The window doesn't ask again for what moved in a frame that was drawn. Movements would be seen in every
    // other frame only, so the next one is drawn without being asked for.
    const bool goesOn = std::exchange(m_hasAnswered, m_drawRequested) && m_isMoving;
    m_isMoving = false;
    if (!m_window || (!m_drawRequested && !goesOn)) return;
    m_drawRequested = false;
    m_drawing = true;
    QEvent request(QEvent::UpdateRequest);
    QCoreApplication::sendEvent(m_window, &request);
    m_drawing = false;
}

} // namespace host
