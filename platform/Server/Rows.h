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
template <class Row>
const Row* findRow(const QList<Row>& rows, qint64 id) {
    return findRow(const_cast<QList<Row>&>(rows), id);
}

} // namespace platform
