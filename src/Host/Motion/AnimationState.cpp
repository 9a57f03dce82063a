/*
 * Builds a sequence from the steps written in QML.
 */
#include "Host/Motion/AnimationState.h"

namespace host {

void TweenStep::addTo(Sequence& sequence) const {
    const QByteArray name = property.toUtf8();
    const auto add = [&](const Tween& part, bool withLast) {
        if (withLast)
            sequence.join(part);
        else
            sequence.append(part);
    };
    // A tween of no duration puts `from` in place, and the change proper joins it instead of
    // following. The delay applies to the second alone, so `from` shows during it.
    if (from.isValid()) add(tween::property(target, name, from, 0), together);
    add(tween::property(target, name, to, duration).ease(easing).delay(delay), together || from.isValid());
}

void AnimationState::fill(Sequence& sequence) const {
    for (const TweenStep* step : m_steps)
        step->addTo(sequence);
    if (pingPong)
        sequence.pingPong(rounds);
    else
        sequence.repeat(rounds);
}

} // namespace host
