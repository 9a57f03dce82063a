#include "Host/Input/TouchBlocker.h"

namespace host {

TouchBlocker::TouchBlocker(QQuickItem* parent) : QQuickItem(parent) {
    setAcceptedMouseButtons(Qt::AllButtons);
    setAcceptTouchEvents(true);
    setAcceptHoverEvents(true);
}

void TouchBlocker::mousePressEvent(QMouseEvent* event) { event->accept(); }
void TouchBlocker::mouseDoubleClickEvent(QMouseEvent* event) { event->accept(); }
void TouchBlocker::wheelEvent(QWheelEvent* event) { event->accept(); }
void TouchBlocker::touchEvent(QTouchEvent* event) { event->accept(); }
void TouchBlocker::hoverEnterEvent(QHoverEvent* event) { event->accept(); }
void TouchBlocker::hoverMoveEvent(QHoverEvent* event) { event->accept(); }

} // namespace host
