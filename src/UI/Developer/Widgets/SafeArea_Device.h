#pragma once

#include "Host/Scene/SceneComponent.h"

#include <QRectF>

//! Fits its object into the part of the screen that no notch, corner or system bar covers.
class SafeArea_Device : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    //! Whether the sides, and whether top and bottom, keep to the safe area.
    Q_PROPERTY(bool conformX MEMBER ConformX)
    Q_PROPERTY(bool conformY MEMBER ConformY)
    Q_PROPERTY(bool logging MEMBER Logging)

public:
    //! Phones to try layouts with on a desktop.
    enum class SimDevice { None, iPhoneX, iPhoneXsMax, Pixel3XL_LSL, Pixel3XL_LSR };

    using SceneComponent::SceneComponent;
    void Refresh();
    //! In the units of the screen's canvas, y upwards from the lower edge.
    QRectF GetSafeArea() const;
    void ApplySafeArea(const QRectF& area);

    static inline SimDevice Sim = SimDevice::None;
    bool ConformX = true, ConformY = true, Logging = false;

protected:
    void onStarted() override { Refresh(); }

private:
    QSizeF screen() const;

    QRectF LastSafeArea;
    QSizeF LastScreenSize;
};
