#pragma once

#include "Host/Scene/SceneComponent.h"

#include <QPointer>
#include <QSizeF>

//! Scales its object as a whole so that a rectangle of `referenceResolution` fits into the parent.
class UIScaleFitter : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QSizeF referenceResolution MEMBER referenceResolution)
    Q_PROPERTY(double minScale MEMBER minScale)
    Q_PROPERTY(double maxScale MEMBER maxScale)
    //! Share of the parent kept free on each side, up to 0.4.
    Q_PROPERTY(double marginPercent MEMBER marginPercent)

public:
    using SceneComponent::SceneComponent;

    QSizeF referenceResolution{900, 1600};
    double minScale = 0.3, maxScale = 2, marginPercent = 0;

protected:
    void onShown() override;

private:
    void fit();

    QPointer<QQuickItem> m_watched;
    double lastScale = -1;
};
