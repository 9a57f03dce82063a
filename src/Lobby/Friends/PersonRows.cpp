#include "PersonRows.h"

#include <algorithm>

static int idOf(const QVariantMap& row) { return row["id"].toInt(); }

static auto find(const QList<QVariantMap>& rows, int from, int id) {
    return std::find_if(rows.begin() + from, rows.end(), [id](const auto& row) { return idOf(row) == id; });
}

QVariant PersonRows::data(const QModelIndex& index, int role) const {
    return role == Qt::UserRole && checkIndex(index, CheckIndexOption::IndexIsValid) ? m_rows[index.row()]
                                                                                     : QVariant();
}

void PersonRows::show(const QList<QVariantMap>& rows) {
    const auto remove = [this](int place) {
        beginRemoveRows({}, place, place);
        m_greeted.remove(idOf(m_rows.takeAt(place)));
        endRemoveRows();
    };
    for (int i = int(m_rows.size()) - 1; i >= 0; --i)
        if (find(rows, 0, idOf(m_rows[i])) == rows.end()) remove(i);
    for (int i = 0; i < rows.size(); ++i) {
        QVariantMap row = rows[i];
        const int old = int(find(m_rows, i, idOf(row)) - m_rows.constBegin());
        if (old == m_rows.size()) {
            beginInsertRows({}, i, i);
            m_rows.insert(i, row);
            endInsertRows();
            continue;
        }
        if (old != i) {
            beginMoveRows({}, old, old, {}, i);
            m_rows.move(old, i);
            endMoveRows();
        }
        // The record behind an unchanged portrait stays, or the picture would load again
        if (row["avatar"] == m_rows[i]["avatar"] && row["name"] == m_rows[i]["name"])
            row["user"] = m_rows[i]["user"];
        if (row == m_rows[i]) continue;
        m_rows[i] = row;
        emit dataChanged(index(i), index(i));
    }
    while (m_rows.size() > rows.size())
        remove(int(m_rows.size()) - 1);
}

bool PersonRows::greet(int id) {
    if (m_greeted.contains(id)) return false;
    m_greeted.insert(id);
    return true;
}
