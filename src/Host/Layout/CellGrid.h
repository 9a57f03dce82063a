#pragma once

#include <QQuickItem>

namespace host {

//! Lays its visible children out in cells of one size and fits itself around them.
//! For grids that are made or read by code. QML has Row, Column and Grid for the rest.
class CellGrid : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    //! Cells in a row: 1 makes a column, 0 a single row.
    Q_PROPERTY(int columns READ columns WRITE setColumns NOTIFY changed)
    //! Children take this size. A side of 0 is as long as the longest child's and leaves theirs alone.
    Q_PROPERTY(QSizeF cellSize READ cellSize WRITE setCellSize NOTIFY changed)
    //! Between columns and between rows.
    Q_PROPERTY(QSizeF spacing READ spacing WRITE setSpacing NOTIFY changed)
    Q_PROPERTY(bool rightToLeft READ rightToLeft WRITE setRightToLeft NOTIFY changed)

public:
    explicit CellGrid(QQuickItem* parent = nullptr);

    int columns() const { return m_columns; }
    void setColumns(int columns) { set(m_columns, std::max(0, columns)); }
    //! As laid out last.
    QSizeF cellSize() const { return m_cell; }
    void setCellSize(QSizeF size) { set(m_wantedCell, size); }
    QSizeF spacing() const { return m_spacing; }
    void setSpacing(QSizeF spacing) { set(m_spacing, spacing); }
    bool rightToLeft() const { return m_rightToLeft; }
    void setRightToLeft(bool rightToLeft) { set(m_rightToLeft, rightToLeft); }

signals:
    void changed();

protected:
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    void updatePolish() override;

private:
    template <class T>
    void set(T& member, const T& value) {
        if (member == value) return;
        member = value;
        polish();
        emit changed();
    }

    int m_columns = 0;
    QSizeF m_wantedCell{0, 0}, m_cell{0, 0}, m_spacing{0, 0};
    bool m_rightToLeft = false;
};

//! Lays an item and all below it out at once, instead of with the next picture: CellGrids, Qt Quick's
//! positioners, layouts and list views.
void layoutNow(QQuickItem* item);

} // namespace host
