#pragma once

#include <QQuickItem>

namespace host {

//! An invisible plate that swallows all touches, wheel turns and hovering on what lies below it, such as
//! the ground of a popup. What lies above it works on.
class TouchBlocker : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT

public:
    explicit TouchBlocker(QQuickItem* parent = nullptr);

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;
    void touchEvent(QTouchEvent* event) override;
    void hoverEnterEvent(QHoverEvent* event) override;
    void hoverMoveEvent(QHoverEvent* event) override;
};

} // namespace host
