#pragma once

#include <QList>

#include <algorithm>

namespace platform {

//! The row with this id, or null. Rows are kept in the order of their ids, which only grow. The pointer is
//! good until rows are added or removed.
template <class Row>
Row* findRow(QList<Row>& rows, qint64 id) {
    const auto row = std::lower_bound(rows.begin(), rows.end(), id, [](const Row& candidate, qint64 wanted) {
        return candidate.id < wanted;
    });
    return row != rows.end() && row->id == id ? &*row : nullptr;
}
//! Brings stored rows, which somebody may have edited, into that order. Gives the highest id.
template <class Row>
qint64 orderRows(QList<Row>& rows) {
    std::stable_sort(rows.begin(), rows.end(), [](const Row& a, const Row& b) { return a.id < b.id; });
    const auto isDouble = [](const Row& a, const Row& b) { return a.id == b.id; };
    rows.erase(std::unique(rows.begin(), rows.end(), isDouble), rows.end());
    return rows.isEmpty() ? 0 : qint64(rows.last().id);
}
//! Where a row with a new id belongs.
template <class Row>
auto placeFor(const QList<Row>& rows, qint64 id) {
    return std::upper_bound(rows.cbegin(), rows.cend(), id,
                            [](qint64 wanted, const Row& row) { return wanted < row.id; });
}
template <class Row>
const Row* findRow(const QList<Row>& rows, qint64 id) {
    return findRow(const_cast<QList<Row>&>(rows), id);
}

} // namespace platform
