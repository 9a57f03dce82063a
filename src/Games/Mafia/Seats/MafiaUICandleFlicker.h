#pragma once

#include "Host/Scene/SceneComponent.h"

//! Lets the glow of the two candles breathe, each in its own time.
class MafiaUICandleFlicker : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* topGlow MEMBER topCandleGlow)
    Q_PROPERTY(QQuickItem* downGlow MEMBER downCandleGlow)

public:
    using SceneComponent::SceneComponent;

    double minDuration = 0.5, maxDuration = 2;
    double minScale = 0.8, maxScale = 1;

protected:
    void onShown() override;
    void onHidden() override;

private:
    void pulse(QQuickItem* glow);

    QQuickItem *topCandleGlow = nullptr, *downCandleGlow = nullptr;
};
