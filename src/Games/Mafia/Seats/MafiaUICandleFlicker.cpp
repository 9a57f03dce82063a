#include "Games/Mafia/Seats/MafiaUICandleFlicker.h"

#include "Host/Motion/Tween.h"
#include "Host/Random/SystemRandom.h"

#include <algorithm>
#include <cmath>

void MafiaUICandleFlicker::onShown() {
    pulse(topCandleGlow);
    pulse(downCandleGlow);
}

void MafiaUICandleFlicker::onHidden() {
    for (QQuickItem* glow : {topCandleGlow, downCandleGlow}) {
        if (!glow) continue;
        host::tween::kill(glow);
        glow->setScale(maxScale);
    }
}

//! Each step draws the picture behind the glow anew.
static host::Ease inSteps(double seconds) {
    const double steps = std::max(2., std::round(seconds * 10));
    return {[steps](double progress) {
        return host::Ease(host::Ease::InOutSine)(std::round(progress * steps) / steps);
    }};
}

void MafiaUICandleFlicker::pulse(QQuickItem* glow) {
    if (!glow) return;
    glow->setScale(maxScale);
    const double half = (minDuration + (maxDuration - minDuration) * host::systemRandom().unit()) / 2;
    host::Sequence breath = host::tween::sequence(this);
    breath.append(host::tween::scale(glow, minScale, half).ease(inSteps(half)));
    breath.append(host::tween::scale(glow, maxScale, half).ease(inSteps(half)));
    breath.onComplete([this, glow] {
        if (isShown()) pulse(glow);
    });
}
