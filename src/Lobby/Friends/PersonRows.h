#pragma once

#include <QAbstractListModel>
#include <QSet>
#include <QtQml/qqmlregistration.h>

//! The people of a list that is shown: one role, `entry`, with what the row tells. A new state changes only
//! the rows that differ, so the view stays where it was scrolled to and nothing that stays moves.
class PersonRows : public QAbstractListModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("comes from the friends page")

public:
    using QAbstractListModel::QAbstractListModel;
    int rowCount(const QModelIndex& parent = {}) const override {
        return parent.isValid() ? 0 : m_rows.size();
    }
    QVariant data(const QModelIndex& index, int role) const override;
    QHash<int, QByteArray> roleNames() const override { return {{Qt::UserRole, "entry"}}; }

    //! Each row has the user's `id`.
    void show(const QList<QVariantMap>& rows);
    //! Whether a person has come since the list last greeted them: such a row pops in, once.
    Q_INVOKABLE bool greet(int id);

private:
    QList<QVariantMap> m_rows;
    QSet<int> m_greeted;
};
