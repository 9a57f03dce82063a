#pragma once

#include "Host/Scene/SceneComponent.h"

#include <QColor>
#include <QPointF>
#include <QRectF>

//! Lets a repeated pattern drift; MovingPattern.qml shows it.
class VelkPatternMoveEffect : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    //! Repeats a second.
    Q_PROPERTY(QPointF moveSpeed MEMBER moveSpeed)
    //! Where the picture begins, in repeats, and how often it is repeated.
    Q_PROPERTY(QRectF uvRect MEMBER UVRect NOTIFY moved)

public:
    using SceneComponent::SceneComponent;
    QPointF moveSpeed{0.05, 0.05};
    QRectF UVRect{0, 0, 9, 11};

signals:
    void moved();

protected:
    void onLateFrame() override;
};

//! Colours a ProgressBar by how full it is.
class ProgressBarColorControll : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* progressBar MEMBER m_bar)

public:
    using SceneComponent::SceneComponent;
    //! Invalid where the colour stays as it is.
    static QColor colorFor(double fill);

protected:
    void onFrame() override;

private:
    QPointer<QQuickItem> m_bar;
};
