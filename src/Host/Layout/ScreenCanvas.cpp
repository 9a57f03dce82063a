#include "Host/Layout/ScreenCanvas.h"

#include <QList>

#include <cmath>

namespace host {

static QMarginsF s_insets;
static QList<ScreenCanvas*> s_canvases;

ScreenCanvas::ScreenCanvas(QQuickItem* parent) : QQuickItem(parent) {
    s_canvases << this;
    setTransformOrigin(TopLeft);
    // A parent given to the constructor is not announced
    if (parent) itemChange(ItemParentHasChanged, parent);
}

ScreenCanvas::~ScreenCanvas() { s_canvases.removeOne(this); }

qreal ScreenCanvas::scaleFor(const QSizeF& window) {
    const qreal scale = std::sqrt(window.width() / 1080 * (window.height() / 1920));
    return scale > 0 ? scale : 1;
}

ScreenCanvas* ScreenCanvas::of(const QQuickItem* item) {
    for (; item; item = item->parentItem())
        if (auto* canvas = qobject_cast<const ScreenCanvas*>(item)) return const_cast<ScreenCanvas*>(canvas);
    return nullptr;
}

void ScreenCanvas::setDeviceInsets(const QMarginsF& insets) {
    s_insets = insets;
    for (ScreenCanvas* canvas : std::as_const(s_canvases))
        canvas->fit();
}

void ScreenCanvas::itemChange(ItemChange change, const ItemChangeData& data) {
    QQuickItem::itemChange(change, data);
    if (change != ItemParentHasChanged) return;
    disconnect(m_widthWatch);
    disconnect(m_heightWatch);
    if (!data.item) return;
    m_widthWatch = connect(data.item, &QQuickItem::widthChanged, this, &ScreenCanvas::fit);
    m_heightWatch = connect(data.item, &QQuickItem::heightChanged, this, &ScreenCanvas::fit);
    fit();
}

void ScreenCanvas::fit() {
    if (!parentItem()) return;
    const QSizeF space = parentItem()->size();
    const qreal scale = of(parentItem()) ? 1 : scaleFor(space);
    setScale(scale);
    setSize(space / scale);

    const QRectF safe = QRectF({}, size()).marginsRemoved(s_insets / scale);
    if (safe == m_safeArea) return;
    m_safeArea = safe;
    emit safeAreaChanged();
}

} // namespace host
