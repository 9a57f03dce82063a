/*
 * Turns one state at a time into a tween sequence and holds its run in m_run. Whatever chooses a
 * state leads to enter(), which kills the old run and starts the new one; its completion calls
 * finish(), which reports the end and goes on to the next state. m_entries counts the entries, so
 * that code which has called out can tell whether another state was entered meanwhile.
 * applySpeed() sets the pace of the run at each entry, change and frame.
 */
#include "Host/Motion/AnimationPlayer.h"

namespace host {

static bool s_animationsOn = true;

AnimationPlayer::AnimationPlayer(QObject* parent) : SceneComponent(parent) {}

QQmlListProperty<AnimationState> AnimationPlayer::stateList() { return {this, &m_states}; }

void AnimationPlayer::setSpeed(double speed) {
    if (speed == m_speed) return;
    m_speed = speed;
    applySpeed();
    emit speedChanged();
}

void AnimationPlayer::play(const QString& name) {
    for (AnimationState* state : m_states)
        if (state->name == name) return enter(state);
    qWarning("There is no animation state \"%s\"", qPrintable(name));
}

void AnimationPlayer::set(const QString& parameter, const QVariant& value) {
    // Setting the same value again does not restart its state.
    if (m_parameters.value(parameter) == value) return;
    m_parameters.insert(parameter, value);
    applySpeed();
    for (AnimationState* state : m_states)
        if (state->when == parameter && state->equals.isValid() && state->equals == value)
            return enter(state);
}

void AnimationPlayer::trigger(const QString& name) {
    for (AnimationState* state : m_states)
        if (state->when == name && !state->equals.isValid()) return enter(state);
}

void AnimationPlayer::rebind() {
    m_parameters.clear();
    if (!m_states.isEmpty()) enter(m_states.first());
}

void AnimationPlayer::evaluate(double seconds) { m_run.advance(seconds); }

void AnimationPlayer::setAnimationsOn(bool on) { s_animationsOn = on; }

void AnimationPlayer::onShown() {
    if (m_beginsWhenShown && !m_states.isEmpty()) enter(m_states.first());
    applySpeed();
}

void AnimationPlayer::onHidden() {
    if (!object() || !object()->isActive()) m_beginsWhenShown = true;
    applySpeed();
}

void AnimationPlayer::enter(AnimationState* state) {
    m_run.kill();
    const int entry = ++m_entries;
    // A state entered while the object is hidden clears this too, so coming back on screen does
    // not replace it with the first.
    m_beginsWhenShown = false;
    m_state = state;

    Sequence sequence = tween::sequence(this);
    state->fill(sequence);
    // Even an empty state ends in a later frame, when those who wait for it are ready
    if (sequence.duration() <= 0) sequence.pause(1e-6);
    sequence.onComplete([this] { finish(); });
    const TweenHandle run = sequence.start();
    if (entry != m_entries) return run.kill(); // a callback of the state has entered another state
    m_run = run;
    applySpeed();
    emit stateChanged();
}

void AnimationPlayer::finish() {
    // Whoever receives `ended` may delete the player or enter another state; in both cases `next`
    // no longer applies. `self` is tested first because m_entries is a member.
    const QPointer<AnimationPlayer> self(this);
    const int entry = m_entries;
    const QString next = m_state->next;
    emit ended(m_state->name);
    if (self && entry == m_entries && !next.isEmpty()) play(next);
}

void AnimationPlayer::applySpeed() {
    // A parameter not yet set counts as 1: a speed of 2 with a parameter of 0.5 gives 1, without
    // it 2.
    double speed =
        m_speed * (speedParameter.isEmpty() ? 1 : m_parameters.value(speedParameter, 1).toDouble());
    constexpr double atOnce = 1e9;
    // A speed of 0 stays as it is, so a run that is held up does not jump to its end.
    if (speed > 0 && (!enabled() || !s_animationsOn)) speed = m_run.isEndless() ? 0 : atOnce;
    m_run.setSpeed(speed);
}

} // namespace host
