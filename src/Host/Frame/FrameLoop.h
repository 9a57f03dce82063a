#pragma once

#include "Host/Frame/FrameClock.h"
#include "Host/Frame/Routine.h"
#include "Host/Tasks/Completion.h"
#include "Host/Tasks/RealTime.h"

#include <QElapsedTimer>
#include <QObject>
#include <QPointer>
#include <QTimer>

#include <functional>
#include <memory>
#include <optional>
#include <vector>

class QQuickWindow;

namespace host {

class SceneComponent;

//! The heart of the host: one frame after the other, each in the same order:
//! clocks, fixed steps, started, per frame, routines, tweens and QML animations, late per frame, draw,
//! end-of-frame routines. Create it before any window, once. The main-thread queue runs right after the
//! clocks.
class FrameLoop : public QObject {
    Q_OBJECT

public:
    enum class Mode {
        RealTime,
        //! For tests: by itself, but no frame is longer than `longestPatientFrame`. All that the app
        //! measures, its RealTime too, waits for the frames of a busy machine; the date doesn't.
        Patient,
        //! For tests: time passes by step() only, RealTime too.
        ByHand
    };
    static constexpr double longestPatientFrame = 1.0 / 15;
    enum class Phase { Clocks, Tweens, Draw };

    explicit FrameLoop(Mode mode = Mode::RealTime);
    ~FrameLoop() override;
    //! The living frame loop, or null.
    static FrameLoop* instance();

    const FrameClock& clock() const { return m_clock; }
    FrameClock& clock() { return m_clock; }
    Routines& routines() { return m_routines; }

    //! Starts the loop's own timer: frames go on when nothing is drawn.
    void start();
    //! One frame of this length. Posted events are delivered first when the loop is stepped by hand.
    void step(double seconds);
    //! Frames of `frameSeconds` until `seconds` have passed. For a loop stepped by hand.
    void stepFor(double seconds, double frameSeconds = 1.0 / 60);

    //! -1 is the platform's default, otherwise frames a second.
    void setTargetFrameRate(int rate);
    int targetFrameRate() const { return m_targetRate; }

    //! While this says yes, the loop rests when nothing has moved, been drawn or been touched for a second:
    //! it makes but a few frames a second. Whatever happens wakes it at once.
    void setMayRest(std::function<bool()> mayRest) { m_mayRest = std::move(mayRest); }
    bool isResting() const;
    //! Something waits for the next frame. Safe on every thread, and cheap.
    static void wake();
    //! Something moves: the loop doesn't rest for another second.
    void stir();

    //! Work of the host itself in a phase; runs in order of addition, for as long as `owner` lives.
    void addPhaseWork(Phase phase, QObject* owner, std::function<void()> work);

    //! The window whose drawing belongs to the frame: it draws in the draw phase when something changed.
    void setWindow(QQuickWindow* window);

    //! Awaited work goes on in the next frame.
    Completion<> nextFrame();

    void dispatchPause(bool paused);
    void dispatchFocus(bool focused);
    void dispatchQuit();

signals:
    //! After the last phase.
    void frameEnded();

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    friend class SceneComponent;
    friend class Scenes;
    class AnimationDriver;
    struct PhaseWork {
        Phase phase;
        QPointer<QObject> owner;
        std::function<void()> work;
    };

    void tick();
    void setPace();
    void takeIncoming();
    void add(SceneComponent* component);
    void drop(SceneComponent* component);
    void startNew();
    void runPhase(Phase phase);
    void draw();
    template <class Callback>
    void forEachShown(const char* what, bool startedOnly, Callback&& callback);

    FrameClock m_clock;
    std::optional<SteppedRealTime> m_steppedTime;
    Routines m_routines;
    std::unique_ptr<AnimationDriver> m_driver;
    std::vector<SceneComponent*> m_components; // by execution order; null where one was dropped
    std::vector<SceneComponent*> m_incoming;
    std::vector<PhaseWork> m_phaseWork;
    Completion<> m_nextFrame;
    QTimer m_timer;
    QPointer<QQuickWindow> m_window;
    double m_fixedDebt = 0;
    QElapsedTimer m_sinceTick;
    qint64 m_lastStirred = 0;
    std::function<bool()> m_mayRest;
    int m_targetRate = -1;
    int m_iterating = 0;
    bool m_drawRequested = false;
    bool m_hasAnswered = false; //!< the last frame was drawn because the window asked
    bool m_isMoving = false;
    bool m_drawing = false;
    bool m_inFrame = false;
};

} // namespace host
