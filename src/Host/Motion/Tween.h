#pragma once

#include "Host/Frame/Routine.h"
#include "Host/Motion/Ease.h"
#include "Host/Motion/ItemPose.h"

#include <QColor>
#include <QPointF>
#include <QSizeF>
#include <QVariant>

#include <functional>
#include <memory>

namespace host {

namespace detail {
struct TweenRun;
}

//! Tells of, ends and paces one started tween or sequence. An empty handle does nothing.
//! `co_await handle` in a routine waits for its end, however that comes.
class TweenHandle {
public:
    TweenHandle() = default;
    explicit TweenHandle(std::shared_ptr<detail::TweenRun> run) : m_run(std::move(run)) {}

    bool isRunning() const;
    //! Loops until it is ended from outside.
    bool isEndless() const;
    //! Stops it where it is; its completion doesn't run.
    void kill() const;
    //! Jumps to the end and runs its completion. Endless loops end with their present round.
    void complete() const;
    //! 1 is its normal speed, 0 pauses.
    void setSpeed(double speed) const;
    //! Moves on by this time at once.
    void advance(double seconds) const;

    operator Until() const;

private:
    std::shared_ptr<detail::TweenRun> m_run;
};

//! A change over time, written as one statement and started at its end:
//!
//!     tween::move(card, slot, 0.3).ease(Ease::OutBack).owner(this).onComplete([this] { play(); });
//!
//! It starts at once: with no delay it takes its start value here, and one of no duration is finished when
//! the statement is. Keep the handle (`m_move = tween::move(...).start()`), never this object.
//!
//! Tweens run in the frame's tween phase on scaled time, also on hidden objects. One ends, and calls
//! nobody, as soon as its target or owner is destroyed. One that begins to change what an older tween
//! of the same target is changing kills the older one.
class Tween {
public:
    Tween(Tween&&) = default;
    Tween& operator=(Tween&&) = delete;
    ~Tween();

    Tween& ease(Ease ease);
    Tween& delay(double seconds);
    //! There, back, there...: 2 is once there and back, -1 never ends.
    Tween& pingPong(int legs = -1);
    //! From the start again; -1 never ends.
    Tween& repeat(int times = -1);
    //! Runs on real time, whatever the time scale.
    Tween& unscaled();
    //! Whoever its callbacks belong to: it dies with them.
    Tween& owner(QObject* owner);
    //! After each change.
    Tween& onStep(std::function<void()> callback);
    Tween& onComplete(std::function<void()> callback);
    //! When it ends without completion while target and owner live.
    Tween& onKill(std::function<void()> callback);

    TweenHandle start();
    operator TweenHandle() { return start(); }
    operator Until() { return start(); }

    //! For the functions below, which make tweens.
    explicit Tween(std::shared_ptr<detail::TweenRun> run) : m_run(std::move(run)) {}

protected:
    friend class Sequence;
    std::shared_ptr<detail::TweenRun> m_run;
};

//! Tweens in a row or side by side; itself a tween, and a part of other sequences if need be. Starts at the
//! end of its scope or with `start`. Parts keep their own callbacks, run on the sequence's time, and loop
//! one round if they are endless. A part whose target is gone is passed over.
class Sequence : public Tween {
public:
    using Tween::Tween;

    //! Of one round.
    double duration() const;
    //! After all that was added before.
    Sequence& append(const Tween& part);
    //! Together with the part that was added last.
    Sequence& join(const Tween& part);
    //! At this time from the sequence's start.
    Sequence& insert(double seconds, const Tween& part);
    Sequence& pause(double seconds);
    //! Calls back when all that was added before is over.
    Sequence& call(std::function<void()> callback);
    Sequence& callAt(double seconds, std::function<void()> callback);
};

namespace tween {

//! Position relative to the parent.
Tween move(QQuickItem* item, QPointF to, double seconds);
Tween moveX(QQuickItem* item, double to, double seconds);
Tween moveY(QQuickItem* item, double to, double seconds);
Tween moveBy(QQuickItem* item, QPointF by, double seconds);
Tween resize(QQuickItem* item, QSizeF to, double seconds);
Tween scale(QQuickItem* item, double to, double seconds);
Tween scale(QQuickItem* item, QPointF to, double seconds);
Tween scaleX(QQuickItem* item, double to, double seconds);
Tween scaleY(QQuickItem* item, double to, double seconds);
//! To an angle in degrees, the short way round.
Tween rotate(QQuickItem* item, double to, double seconds, Axis axis = Axis::Z);
//! By any angle, many turns too.
Tween rotateBy(QQuickItem* item, double by, double seconds, Axis axis = Axis::Z);
Tween fade(QQuickItem* item, double to, double seconds);
Tween color(QObject* object, const QColor& to, double seconds, const char* property = "color");
//! Any property that holds a number, colour, point or size: a slider's `value`, the `amount` of a
//! `PartialFill`.
Tween property(QObject* object, const char* name, const QVariant& to, double seconds);
//! Lets a `RevealText` appear character by character, from none to the whole text.
Tween reveal(QQuickItem* text, double seconds);
//! Any number, handed to a function that belongs to `target`, which also owns the tween.
Tween value(QObject* target, double from, double to, double seconds, std::function<void(double)> set);

//! Swings around the present scale and comes back to it. `vibrato` counts the swings, which fade out;
//! `elasticity` says how far, from 0 to 1, they go beyond the resting value to the other side.
Tween punchScale(QQuickItem* item, QPointF strength, double seconds, int vibrato = 10, double elasticity = 1);
Tween punchScale(QQuickItem* item, double strength, double seconds, int vibrato = 10, double elasticity = 1);
Tween punchMove(QQuickItem* item, QPointF strength, double seconds, int vibrato = 10, double elasticity = 1);
//! Jumps about the present position and comes back to it, never further than `strength` on an axis.
//! `randomness` is how far, in degrees, a jump may stray from the opposite of the one before.
Tween shake(QQuickItem* item, QPointF strength, double seconds, int vibrato = 10, double randomness = 90);

//! An empty sequence that lives no longer than its owner.
Sequence sequence(QObject* owner);

//! Both reach the parts of sequences too.
void kill(const QObject* target);
void complete(const QObject* target);
void killOwnedBy(const QObject* owner);
void completeOwnedBy(const QObject* owner);
void killAll();

} // namespace tween

} // namespace host
