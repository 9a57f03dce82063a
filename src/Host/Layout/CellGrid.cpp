#include "Host/Layout/CellGrid.h"

#include <algorithm>

namespace host {

CellGrid::CellGrid(QQuickItem* parent) : QQuickItem(parent) {}

void CellGrid::itemChange(ItemChange change, const ItemChangeData& data) {
    QQuickItem::itemChange(change, data);
    if (change == ItemChildAddedChange) {
        for (auto signal :
             {&QQuickItem::widthChanged, &QQuickItem::heightChanged, &QQuickItem::visibleChanged})
            connect(data.item, signal, this, &QQuickItem::polish);
        polish();
    } else if (change == ItemChildRemovedChange) {
        data.item->disconnect(this);
        polish();
    }
}

void CellGrid::updatePolish() {
    auto cells = childItems();
    cells.removeIf([](const QQuickItem* child) { return !child->isVisible(); });

    QSizeF cell = m_wantedCell;
    for (const QQuickItem* child : std::as_const(cells)) {
        if (m_wantedCell.width() <= 0) cell.setWidth(std::max(cell.width(), child->width()));
        if (m_wantedCell.height() <= 0) cell.setHeight(std::max(cell.height(), child->height()));
    }
    const int columns = m_columns > 0 ? m_columns : std::max(1, int(cells.size()));
    const int used = std::min(columns, int(cells.size()));
    const int rows = (int(cells.size()) + columns - 1) / columns;
    for (int i = 0; i < cells.size(); ++i) {
        if (m_wantedCell.width() > 0) cells[i]->setWidth(cell.width());
        if (m_wantedCell.height() > 0) cells[i]->setHeight(cell.height());
        const int column = m_rightToLeft ? used - 1 - i % columns : i % columns;
        cells[i]->setPosition({column * (cell.width() + m_spacing.width()),
                               i / columns * (cell.height() + m_spacing.height())});
    }
    setImplicitSize(std::max(0.0, used * (cell.width() + m_spacing.width()) - m_spacing.width()),
                    std::max(0.0, rows * (cell.height() + m_spacing.height()) - m_spacing.height()));
    if (cell == m_cell) return;
    m_cell = cell;
    emit changed();
}

static void layoutOnce(QQuickItem* item) {
    const auto children = item->childItems();
    for (QQuickItem* child : children)
        layoutOnce(child);
    item->ensurePolished();
    if (item->inherits("QQuickBasePositioner") || item->inherits("QQuickItemView"))
        QMetaObject::invokeMethod(item, "forceLayout");
}

void layoutNow(QQuickItem* item) {
    // Once for the sizes that children ask for, once for what follows from those they were given
    layoutOnce(item);
    layoutOnce(item);
}

} // namespace host
