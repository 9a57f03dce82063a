/*
 * Brings the held rows in line with a new list by comparing ids, and tells the view of each
 * removal, insertion, move and change on its own. First go the rows that are no longer wanted,
 * then the new list is walked from the front, and what is left over at the end is cut off. Each
 * change of the list's length or order must stay between its begin and end call, as Qt's models
 * demand.
 */
#include "UI/Pages/KeyedRows.h"

#include <algorithm>

static qint64 idOf(const QVariantMap& row) { return row["id"].toLongLong(); }

// The result is an iterator into the whole list, so subtracting its beginning gives a place; the
// list's size means not found.
static auto find(const QList<QVariantMap>& rows, qsizetype from, qint64 id) {
    return std::find_if(rows.begin() + from, rows.end(), [id](const auto& row) { return idOf(row) == id; });
}

QVariant KeyedRows::data(const QModelIndex& index, int role) const {
    return role == Qt::UserRole && checkIndex(index, CheckIndexOption::IndexIsValid) ? m_rows[index.row()]
                                                                                     : QVariant();
}

void KeyedRows::remove(int place) {
    beginRemoveRows({}, place, place);
    // Forgetting the id here lets a row that comes back later be greeted again.
    m_greeted.remove(idOf(m_rows.takeAt(place)));
    endRemoveRows();
}

void KeyedRows::show(const QList<QVariantMap>& rows) {
    // Backwards, so that a removal doesn't shift the places still to be visited.
    for (int i = int(m_rows.size()) - 1; i >= 0; --i)
        if (find(rows, 0, idOf(m_rows[i])) == rows.end()) remove(i);

    // Before each step the first i places already have their final ids. From 1, 2, 3 to 3, 1, 4:
    // row 2 is gone by now, 3 moves from place 1 to 0, 1 then stands right, and 4 is inserted at
    // 2.
    for (int i = 0; i < rows.size(); ++i) {
        const int old = int(find(m_rows, i, idOf(rows[i])) - m_rows.constBegin());
        if (old == m_rows.size()) {
            beginInsertRows({}, i, i);
            m_rows.insert(i, rows[i]);
            endInsertRows();
            continue;
        }
        if (old != i) {
            // The search began at i, so a row only ever moves towards the front, where the target
            // place needs no correction.
            beginMoveRows({}, old, old, {}, i);
            m_rows.move(old, i);
            endMoveRows();
        }
        update(rows[i]);
    }
    // Rows can be left over when an id was held more than once: 5, 5 against a new 5 passes the
    // first loop whole.
    while (m_rows.size() > rows.size())
        remove(int(m_rows.size()) - 1);
}

void KeyedRows::update(const QVariantMap& fresh) {
    const int place = int(find(m_rows, 0, idOf(fresh)) - m_rows.constBegin());
    if (place == m_rows.size()) return;
    QVariantMap row = fresh;
    // The record behind an unchanged portrait stays, or the picture would load again
    if (row["avatar"] == m_rows[place]["avatar"] && row["name"] == m_rows[place]["name"])
        row["user"] = m_rows[place]["user"];
    // Compared after the old record was put back, so a new record alone doesn't make the view
    // refresh.
    if (row == m_rows[place]) return;
    m_rows[place] = row;
    emit dataChanged(index(place), index(place));
}

bool KeyedRows::greet(qint64 id) {
    if (m_greeted.contains(id)) return false;
    m_greeted.insert(id);
    return true;
}
