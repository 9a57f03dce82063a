/*
 * Turns a safe area in canvas units into anchors, which are shares of the screen. Refresh compares
 * the area and the screen size with those last used and hands on only a change; ApplySafeArea then
 * places the object. The y axis is turned over twice on the way: GetSafeArea counts from the lower
 * edge, the anchors from the upper one.
 */
#include "UI/Developer/Widgets/SafeArea_Device.h"

#include "Host/Layout/Placement.h"
#include "Host/Layout/ScreenCanvas.h"
#include "Logging/VelkLog.h"

using host::ScreenCanvas;

QSizeF SafeArea_Device::screen() const {
    const ScreenCanvas* canvas = ScreenCanvas::of(object());
    return canvas ? canvas->size() : QSizeF(0, 0);
}

void SafeArea_Device::Refresh() {
    // The orientation is told by which side is longer
    const QRectF area = GetSafeArea();
    if (area == LastSafeArea && screen() == LastScreenSize) return;
    LastScreenSize = screen();
    ApplySafeArea(area);
}

QRectF SafeArea_Device::GetSafeArea() const {
    const QSizeF size = screen();
    if (Sim != SimDevice::None) {
        // Shares of the screen, upright and lying
        static constexpr double areas[][2][4] = {
            {{0, 0.0418719, 1, 0.9039409}, {0.0541872, 0.056, 0.8916256, 0.944}},
            {{0, 0.0379464, 1, 0.9129464}, {0.0491071, 0.0507246, 0.9017857, 0.9492754}},
            {{0, 0, 1, 0.9422297}, {0, 0, 0.9422297, 1}},
            {{0, 0, 1, 0.9422297}, {0.0577703, 0, 0.9422297, 1}},
        };
        // SimDevice::None is 0, so the first phone has index 0 here. A square screen counts as
        // lying. For iPhoneX on 1000 by 2000 the upright row gives y 83.7 and height 1807.9.
        const auto& share = areas[int(Sim) - 1][size.width() < size.height() ? 0 : 1];
        return {share[0] * size.width(), share[1] * size.height(), share[2] * size.width(),
                share[3] * size.height()};
    }
    const ScreenCanvas* canvas = ScreenCanvas::of(object());
    if (!canvas) return {};
    const QRectF safe = canvas->safeArea();
    return {safe.x(), size.height() - safe.bottom(), safe.width(), safe.height()};
}

void SafeArea_Device::ApplySafeArea(const QRectF& area) {
    LastSafeArea = area;
    const QSizeF size = screen();
    // The shares below divide by this size. The area is remembered even so, but a screen size that
    // comes later differs from the last one and lets Refresh through again.
    if (size.isEmpty()) return;
    const QRectF fitted(ConformX ? area.x() : 0, ConformY ? area.y() : 0,
                        ConformX ? area.width() : size.width(), ConformY ? area.height() : size.height());
    if (fitted.x() < 0 || fitted.y() < 0 || fitted.right() < 0 || fitted.bottom() < 0) return;
    auto* placement = host::Placement::of(object());
    // On a height of 1000, an area with y 20 and height 930 gives 1 - 950 / 1000 = 0.05 here and 1
    // - 20 / 1000 = 0.98 for the other anchor.
    placement->setAnchorMin({fitted.left() / size.width(), 1 - fitted.bottom() / size.height()});
    placement->setAnchorMax({fitted.right() / size.width(), 1 - fitted.top() / size.height()});
    placement->setExtraSize({0, 0});
    placement->setPosition({0, 0});
    if (Logging)
        VelkLog::Log(QString("New safe area applied to %1: x=%2, y=%3, w=%4, h=%5 on full extents w=%6, h=%7")
                         .arg(object()->objectName())
                         .arg(fitted.x())
                         .arg(fitted.y())
                         .arg(fitted.width())
                         .arg(fitted.height())
                         .arg(size.width())
                         .arg(size.height()));
}
