/*
 * Works out one scale from the parent's size and applies it to the object. Being shown starts it
 * and hooks it to the size signals of parent and object, so later changes of size come to fit by
 * themselves.
 */
#include "UI/Developer/Widgets/UIScaleFitter.h"

#include <algorithm>

void UIScaleFitter::onShown() {
    QQuickItem* parent = object()->parentItem();
    if (parent != m_watched) {
        // A former parent must not go on triggering fits. The object's own connections stay, and
        // UniqueConnection keeps them from doubling.
        if (m_watched) disconnect(m_watched, nullptr, this, nullptr);
        m_watched = parent;
        for (QQuickItem* item : {parent, static_cast<QQuickItem*>(object())}) {
            if (!item) continue;
            connect(item, &QQuickItem::widthChanged, this, &UIScaleFitter::fit, Qt::UniqueConnection);
            connect(item, &QQuickItem::heightChanged, this, &UIScaleFitter::fit, Qt::UniqueConnection);
        }
    }
    fit();
}

void UIScaleFitter::fit() {
    const QQuickItem* parent = object()->parentItem();
    if (!parent || parent->width() <= 0 || parent->height() <= 0 || referenceResolution.isEmpty()) return;
    const double usable = 1 - 2 * std::clamp(marginPercent, 0.0, 0.4);
    // The tighter side decides: 450 by 1200 against 900 by 1600 gives min(0.5, 0.75) = 0.5, and a
    // margin of 0.1 makes it 0.4. The upper bound is raised to minScale if need be, since
    // std::clamp is undefined for crossed bounds.
    const double scale = std::clamp(std::min(parent->width() / referenceResolution.width(),
                                             parent->height() / referenceResolution.height()) *
                                        usable,
                                    minScale, std::max(minScale, maxScale));
    if (std::abs(scale - lastScale) <= 1e-6 * scale) return;
    lastScale = scale;
    object()->setScale(scale);
}
