/*
 * Plays the runs: once per frame Tweens::step moves each started run on, and seek turns its
 * elapsed time into a round and a place within it. The first seek past the delay reads the start
 * values and kills older tweens in the way; then values are written, or a sequence seeks its
 * parts, and the callbacks follow. Since callbacks may end runs, start others or delete objects,
 * `ended` and the life of target and owner are checked again after them. Finished runs leave the
 * list and may be reused.
 */
#include "Host/Motion/TweenRun.h"

#include "Host/Frame/FrameLoop.h"
#include "Host/Scene/Guarded.h"
#include "Host/Scene/SceneComponent.h"

#include <algorithm>
#include <cmath>

namespace host::detail {

//! Sums of frame times must not miss an end by their last bit.
static constexpr double rounding = 1e-9;

// For an item the nearest scene object at or above it decides; an item without one counts as
// usable for as long as it exists.
bool isUsable(const QObject* object) {
    if (!object) return false;
    if (const auto* component = qobject_cast<const SceneComponent*>(object)) return !component->isGone();
    // A removed scene object takes the plain items in it along, though they are deleted later.
    for (auto* item = qobject_cast<const QQuickItem*>(object); item; item = item->parentItem())
        if (const auto* sceneObject = qobject_cast<const SceneObject*>(item)) return !sceneObject->isGone();
    return true;
}

bool TweenRun::isAlive() const { return (!hasTarget || isUsable(target)) && (!hasOwner || isUsable(owner)); }

void TweenRun::add(double at, std::shared_ptr<TweenRun> part) {
    // An endless part would give the sequence no length, so it plays once, or there and back.
    if (part->rounds < 0) part->rounds = part->pingPong ? 2 : 1;
    // Keeps the destructor of the tween that was passed in from starting the part on its own.
    part->started = true;
    part->sequence = this;
    at = std::max(0.0, at);
    lastPartAt = at;
    duration = std::max(duration, at + part->total());
    // Keeps parts sorted by time, and those of equal time in the order they were added. playParts
    // stops at the first later part and relies on this.
    const auto after = std::upper_bound(parts.begin(), parts.end(), at,
                                        [](double time, const Part& other) { return time < other.at; });
    parts.insert(after, Part{at, std::move(part)});
}

void TweenRun::seek(double time) {
    if (ended) return;
    if (!isAlive()) return drop();
    elapsed = time;
    const double played = time - delay;
    if (played < -rounding) return;
    if (!begun) begin();
    if (ended) return;

    // -1 stands for endless. Without a duration even an endless run gets one round, which is
    // always the last, so the division below never meets a zero.
    const int lastRound = duration > 0 && rounds < 0 ? -1 : std::max(rounds, 1) - 1;
    const bool last = lastRound >= 0 && played + rounding >= duration * (lastRound + 1);
    // With 3 rounds of 0.3 seconds, 0.7 played is round 2 at 0.1, and from 0.9 on the run is at
    // its last end.
    const int newRound = last ? lastRound : int((played + rounding) / duration);
    show(newRound, last ? duration : std::clamp(played - newRound * duration, 0.0, duration));
    if (!ended) call(onStep);
    if (last && !ended) finish();
}

void TweenRun::begin() {
    begun = true;
    if (isSequence || !read) return;
    // Comes before reading the start value, as the callbacks of the killed tweens may still change
    // it. They may also delete the target, hence the check that follows.
    if (auto* tweens = Tweens::instance()) tweens->replace(*this);
    if (ended || !isAlive()) return drop();
    from = read();
    to = given;
    for (size_t i = 0; i < from.size(); ++i) {
        if (goal == Goal::Relative) to[i] = from[i] + given[i];
        // The remainder lies between -180 and 180: from 350 to 10 it is 20, so the run heads for
        // 370.
        if (goal == Goal::ShortTurn) to[i] = from[i] + std::remainder(given[i] - from[i], 360);
    }
}

void TweenRun::finish() {
    // Set before the callback, which thus already sees the run as over and can't complete it
    // twice.
    ended = true;
    call(onComplete);
}

void TweenRun::call(const std::function<void()>& callback) {
    if (!callback || !isAlive()) return;
    try {
        callback();
    } catch (...) {
        logCurrentException("tween", hasOwner ? owner : target); // null if it has just deleted them
    }
}

void TweenRun::complete() {
    if (ended) return;
    if (rounds < 0) {
        const int current = duration > 0 ? int(std::max(0.0, elapsed - delay) / duration) : 0;
        rounds = current + 1;
        // An odd number of legs would end at the far side. Stopped in its third leg, the run gets
        // 4 and ends where it started.
        if (pingPong && rounds % 2) ++rounds; // back home
    }
    seek(total());
}

void TweenRun::kill() {
    if (ended) return;
    if (!isAlive()) return drop();
    ended = killed = true;
    for (size_t i = 0; i < parts.size(); ++i)
        parts[i].run->kill();
    call(onKill);
}

void TweenRun::drop() {
    // Ends the run and its parts without a callback, since those they belong to may be gone.
    // `killed` also keeps rewind from reviving them.
    visit([](TweenRun& run) { run.ended = run.killed = true; });
}

void TweenRun::show(int newRound, double at) {
    const auto goesBack = [this](int which) { return pingPong && which % 2; };
    if (!isSequence) {
        const double progress = duration > 0 ? at / duration : 1;
        return showValues(goesBack(newRound) ? 1 - progress : progress);
    }
    // Rounds skipped by a long frame are still played through, so that their callbacks run. Legs
    // going back only rewind values and call nobody.
    for (; round < newRound; ++round) {
        if (!goesBack(round)) playParts(duration);
        if (ended) return;
        if (!goesBack(round + 1)) rewindParts(0);
    }
    if (goesBack(round))
        rewindParts(duration - at);
    else
        playParts(at);
}

void TweenRun::showValues(double progress) {
    if (!write) return;
    const auto mix = [](const TweenValues& a, const TweenValues& b, double share) {
        TweenValues mixed;
        for (size_t i = 0; i < mixed.size(); ++i)
            mixed[i] = a[i] * (1 - share) + b[i] * share; // exact at both ends
        return mixed;
    };
    TweenValues now;
    if (goal == Goal::Swings) {
        const double place = progress * double(swings.size());
        // At the very end `place` equals the number of swings, so the index is held at the last
        // one. Of 4 swings, a progress of 0.6 is swing 2 at 0.4, eased by itself.
        const size_t swing = std::min(size_t(place), swings.size() - 1);
        now = mix(swing ? swings[swing - 1] : TweenValues{}, swings[swing], ease(place - double(swing)));
        for (size_t i = 0; i < now.size(); ++i)
            now[i] += from[i];
    } else {
        const double share = ease(progress);
        // a turn the short way ends on the very angle that was asked for
        now = goal == Goal::ShortTurn && share == 1 ? given : mix(from, to, share);
    }
    guarded("tween", target, [&] { write(now); });
}

void TweenRun::playParts(double end) {
    // From one start or end to the next, so that all callbacks come in their order however long the frame was
    while (playedTo < end) {
        // Going from 0.1 to 0.45 with a part ending at 0.3, this stops at 0.3 first and then goes
        // on to 0.45.
        double next = end;
        for (const Part& part : parts)
            for (const double edge : {part.at, part.at + part.run->delay, part.at + part.run->total()})
                if (edge > playedTo + rounding && edge < next) next = edge;
        playedTo = next;
        for (size_t i = 0; i < parts.size() && parts[i].at <= next + rounding; ++i) {
            const auto run = parts[i].run;
            run->seek(next - parts[i].at);
            if (ended) return;
            if (!isAlive()) return drop();
        }
    }
}

void TweenRun::rewind(double time) {
    if (!begun || killed || time >= total()) return;
    // Lets a finished part play again in the next round. `begun` stays set, so it keeps its first
    // start values.
    ended = false;
    const double played = std::max(0.0, time - delay);
    const int shownRound = duration > 0 ? int(played / duration) : 0;
    const bool goesBack = pingPong && shownRound % 2;
    // On a leg back the place is mirrored: with a duration of 1, time 1.3 shows the values of 0.7.
    const double forward = goesBack ? duration * (shownRound + 1) - played : played - duration * shownRound;
    if (!isSequence) return showValues(duration > 0 ? forward / duration : 0);
    round = 0;
    rewindParts(forward);
}

void TweenRun::rewindParts(double time) {
    // Lies before 0, so that the next playParts also plays what starts at 0.
    playedTo = -1;
    // Latest first: what began earlier has the last word on a value that several parts change
    for (auto part = parts.rbegin(); part != parts.rend(); ++part)
        if (isUsable(part->run->target) || !part->run->hasTarget) part->run->rewind(time - part->at);
}

static Tweens* theTweens = nullptr;

Tweens::Tweens(QObject* loop) : QObject(loop) { theTweens = this; }

Tweens::~Tweens() {
    theTweens = nullptr;
    for (const auto& run : m_runs)
        run->drop();
}

Tweens* Tweens::instance() {
    auto* loop = FrameLoop::instance();
    if (!theTweens && loop) {
        auto* made = new Tweens(loop);
        loop->addPhaseWork(FrameLoop::Phase::Tweens, made, [made] { made->step(); });
    }
    return loop ? theTweens : nullptr;
}

std::shared_ptr<TweenRun> Tweens::make() {
    if (!theTweens || theTweens->m_spare.empty()) return std::make_shared<TweenRun>();
    auto run = std::move(theTweens->m_spare.back());
    theTweens->m_spare.pop_back();
    return run;
}

void Tweens::start(const std::shared_ptr<TweenRun>& run) {
    // Keeps step from adding this frame's time to a run that has just been shown at 0.
    run->startedFrame = FrameLoop::instance()->clock().frame();
    m_runs.push_back(run);
    FrameLoop::instance()->stir();
    run->seek(0);
}

void Tweens::replace(const TweenRun& by) {
    if (!by.subject.parts && by.subject.property < 0) return;
    // Parts of one sequence never kill each other; this also spares the new run itself, which is
    // already marked as begun.
    const TweenRun& sequence = by.outermost();
    forEach([&](TweenRun& run) {
        if (run.begun && !run.ended && run.target == by.target && run.subject.overlaps(by.subject) &&
            &run.outermost() != &sequence)
            run.kill();
    });
}

void Tweens::step() {
    const FrameClock& clock = FrameLoop::instance()->clock();
    if (!m_runs.empty()) FrameLoop::instance()->stir();
    // The count is taken beforehand, so runs started by callbacks wait for the next step. The
    // index and the copied pointer stay valid when the list grows.
    for (size_t i = 0, count = m_runs.size(); i < count; ++i) {
        const auto run = m_runs[i];
        if (run->ended || run->startedFrame == clock.frame()) continue;
        const double passed = run->unscaled ? clock.unscaledDeltaTime() : clock.deltaTime();
        if (run->speed > 0) run->seek(run->elapsed + passed * run->speed);
    }
    const auto ended =
        std::stable_partition(m_runs.begin(), m_runs.end(), [](const auto& run) { return !run->ended; });
    // Taken out of the list before recycling, because releasing callbacks can destroy captured
    // objects whose destructors start or kill tweens.
    std::vector<std::shared_ptr<TweenRun>> done(std::make_move_iterator(ended),
                                                std::make_move_iterator(m_runs.end()));
    m_runs.erase(ended, m_runs.end());
    for (auto& run : done)
        recycle(std::move(run));
}

void Tweens::recycle(std::shared_ptr<TweenRun> run) {
    for (auto& part : std::exchange(run->parts, {}))
        recycle(std::move(part.run));
    if (run.use_count() > 1) {
        // A handle still asks whether it runs; what the callbacks hold is free to go.
        run->read = {};
        run->write = {};
        run->onStep = run->onComplete = run->onKill = {};
        return;
    }
    *run = TweenRun();
    // Limits what is kept for make; a run beyond this is freed with its last pointer.
    constexpr size_t mostSpare = 256;
    if (m_spare.size() < mostSpare) m_spare.push_back(std::move(run));
}

} // namespace host::detail
