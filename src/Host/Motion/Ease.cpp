/*
 * Computes easing curves from one accelerating form for each family: the decelerating form is that
 * one turned around, and the third kind joins a half of each. A function given from outside, such
 * as a QEasingCurve, takes precedence over the built-in curves.
 */
#include "Host/Motion/Ease.h"

#include <QEasingCurve>

#include <algorithm>
#include <cmath>
#include <numbers>

namespace host {

using std::numbers::pi;

static double outBounce(double t) {
    constexpr double steepness = 7.5625, span = 2.75;
    double height = 0;
    // Four arcs of the same parabola, shifted so that they meet at 1: the first ends at 7.5625 /
    // 2.75² = 1, the second dips to 0.75.
    if (t < 1 / span) return steepness * t * t;
    if (t < 2 / span) {
        t -= 1.5 / span;
        height = 0.75;
    } else if (t < 2.5 / span) {
        t -= 2.25 / span;
        height = 0.9375;
    } else {
        t -= 2.625 / span;
        height = 0.984375;
    }
    return steepness * t * t + height;
}

//! The accelerating form of each family; `family` is its `In` member.
static double accelerate(Ease::Curve family, double t, double overshoot) {
    switch (family) {
    case Ease::InSine:
        return 1 - std::cos(t * pi / 2);
    case Ease::InQuad:
        return t * t;
    case Ease::InCubic:
        return t * t * t;
    case Ease::InQuart:
        return t * t * t * t;
    case Ease::InCirc:
        return 1 - std::sqrt(1 - t * t);
    case Ease::InExpo:
        return std::exp2(10 * (t - 1));
    case Ease::InBack:
        return t * t * ((overshoot + 1) * t - overshoot);
    case Ease::InElastic: {
        constexpr double period = 0.3;
        // The quarter period makes the curve arrive at 1: for t = 1 this is -1 * sin(-pi / 2).
        return -std::exp2(10 * (t - 1)) * std::sin((t - 1 - period / 4) * 2 * pi / period);
    }
    case Ease::InBounce:
        return 1 - outBounce(1 - t);
    default:
        return t;
    }
}

static double flash(double t, double strokes) {
    // Goes up and down by turns. With 3 strokes t = 0.5 is at 1.5, on the way back, which gives
    // 0.5. An odd number ends at 1, an even one at 0.
    const double stroke = t * std::max(1.0, strokes);
    const double within = std::fmod(stroke, 2);
    return within <= 1 ? within : 2 - within;
}

Ease::Ease(const QEasingCurve& curve)
    : Ease([curve](double progress) { return curve.valueForProgress(progress); }) {}

double Ease::operator()(double t) const {
    if (m_function) return m_function(t);
    if (m_curve == Linear) return t;
    if (m_curve == Flash) return flash(t, m_amount);
    // Makes both ends exact; InExpo alone would begin at 2^-10. Values outside 0 to 1 are held
    // here too, but not for the curves above.
    if (t <= 0) return 0;
    if (t >= 1) return 1;
    // Needs the curves from InSine on to stand in threes, with the accelerating one first: InSine
    // + 4 gives place 1 in the family InSine + 3.
    const int place = (m_curve - InSine) % 3;
    const auto family = Curve(m_curve - place);
    if (place == 0) return accelerate(family, t, m_amount);
    if (place == 1) return 1 - accelerate(family, 1 - t, m_amount);
    const double overshoot = m_amount * 1.525; // each half has half the room
    // For a quadratic family t = 0.75 gives 1 - 0.5² / 2 = 0.875.
    return t < 0.5 ? accelerate(family, 2 * t, overshoot) / 2
                   : 1 - accelerate(family, 2 - 2 * t, overshoot) / 2;
}

} // namespace host
