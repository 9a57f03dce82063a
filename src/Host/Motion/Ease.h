#pragma once

#include <functional>
#include <type_traits>

class QEasingCurve;

namespace host {

//! How a tween runs from 0 to 1 over its time. Any function of progress will do as well.
class Ease {
public:
    enum Curve {
        Linear,
        Flash, //!< straight strokes there and back; one stroke unless told otherwise
        InSine,
        OutSine,
        InOutSine,
        InQuad,
        OutQuad,
        InOutQuad,
        InCubic,
        OutCubic,
        InOutCubic,
        InQuart,
        OutQuart,
        InOutQuart,
        InCirc,
        OutCirc,
        InOutCirc,
        InExpo,
        OutExpo,
        InOutExpo,
        InBack,
        OutBack,
        InOutBack,
        InElastic,
        OutElastic,
        InOutElastic,
        InBounce,
        OutBounce,
        InOutBounce,
    };

    static constexpr double defaultOvershoot = 1.70158;

    Ease(Curve curve = OutQuad) : Ease(curve, curve == Flash ? 1 : defaultOvershoot) {}
    //! `amount` is the overshoot of the back curves, the number of strokes of `Flash`.
    Ease(Curve curve, double amount) : m_curve(curve), m_amount(amount) {}
    template <class Function, class = std::enable_if_t<std::is_invocable_r_v<double, Function, double> &&
                                                       !std::is_same_v<Function, Ease>>>
    Ease(Function function) : m_function(std::move(function)) {}
    //! The curves that QML knows.
    Ease(const QEasingCurve& curve);

    double operator()(double progress) const;

private:
    Curve m_curve = Linear;
    double m_amount = 0;
    std::function<double(double)> m_function;
};

} // namespace host
