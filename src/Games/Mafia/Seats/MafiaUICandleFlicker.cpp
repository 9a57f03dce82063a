#include "Games/Mafia/Seats/MafiaUICandleFlicker.h"

#include "Host/Motion/Tween.h"
#include "Host/Random/SystemRandom.h"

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

void MafiaUICandleFlicker::pulse(QQuickItem* glow) {
    if (!glow) return;
    glow->setScale(maxScale);
    const double half = (minDuration + (maxDuration - minDuration) * host::systemRandom().unit()) / 2;
    host::Sequence breath = host::tween::sequence(this);
    breath.append(host::tween::scale(glow, minScale, half).ease(host::Ease::InOutSine));
    breath.append(host::tween::scale(glow, maxScale, half).ease(host::Ease::InOutSine));
    breath.onComplete([this, glow] {
        if (isShown()) pulse(glow);
    });
}
