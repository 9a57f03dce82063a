/*
 * One component shifts a texture rectangle each frame by speed times unscaled time and signals the
 * change. The other maps a bar's value to a fill colour and leaves the old one when it gets none.
 */
#include "UI/Developer/Widgets/MovingLooks.h"

#include "Host/Frame/FrameLoop.h"

void VelkPatternMoveEffect::onLateFrame() {
    UVRect.translate(moveSpeed * host::FrameLoop::instance()->clock().unscaledDeltaTime());
    emit moved();
}

QColor ProgressBarColorControll::colorFor(double fill) {
    if (fill < 0.5) return {180, 250, 0};
    if (fill < 0.8) return {220, 115, 0};
    if (fill > 1) return {51, 201, 0};
    return {};
}

void ProgressBarColorControll::onFrame() {
    if (!m_bar) return;
    const QColor colour = colorFor(m_bar->property("value").toDouble());
    if (colour.isValid()) m_bar->setProperty("fillColor", colour);
}
