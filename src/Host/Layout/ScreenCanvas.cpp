#include "Host/Layout/ScreenCanvas.h"

#include <QList>
#include <QQuickWindow>

#include <algorithm>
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

qreal ScreenCanvas::scaleOf(const QQuickItem* item) {
    const ScreenCanvas* outermost = nullptr;
    for (const ScreenCanvas* canvas = of(item); canvas; canvas = of(canvas->parentItem()))
        outermost = canvas;
    if (outermost) return outermost->scale();
    return item->window() ? scaleFor(item->window()->size()) : 1;
}

void ScreenCanvas::setHoldsPage(bool holds) {
    if (m_holdsPage == holds) return;
    m_holdsPage = holds;
    fit();
    emit holdsPageChanged();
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
    qreal scale = 1;
    if (!of(parentItem())) {
        scale = scaleFor(space);
        const qreal whole = std::min(space.width() / 1080, space.height() / 1920);
        if (m_holdsPage && whole > 0) scale = whole;
    }
    setScale(scale);
    setSize(space / scale);

    const QRectF safe = QRectF({}, size()).marginsRemoved(s_insets / scale);
    if (safe == m_safeArea) return;
    m_safeArea = safe;
    emit safeAreaChanged();
}

} // namespace host
