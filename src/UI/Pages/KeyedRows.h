#pragma once

#include <QAbstractListModel>
#include <QSet>
#include <QVariantMap>
#include <QtQml/qqmlregistration.h>

//! The rows of a list that comes anew again and again: one role with what a row tells, among it its `id`. A
//! new state changes only the rows that differ, so the view stays where it was scrolled to and nothing that
//! stays moves.
class KeyedRows : public QAbstractListModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("comes from a page's component")

public:
    //! `role` is the name of the one role.
    explicit KeyedRows(const QByteArray& role, QObject* parent = nullptr)
        : QAbstractListModel(parent), m_role(role) {}

    int rowCount(const QModelIndex& parent = {}) const override {
        return parent.isValid() ? 0 : int(m_rows.size());
    }
    QVariant data(const QModelIndex& index, int role) const override;
    QHash<int, QByteArray> roleNames() const override { return {{Qt::UserRole, m_role}}; }

    void show(const QList<QVariantMap>& rows);
    //! Changes the row with the same id, if there is one.
    void update(const QVariantMap& row);
    //! Whether a row has come since the list last greeted it: such a one pops in, once.
    Q_INVOKABLE bool greet(qint64 id);

private:
    void remove(int place);

    const QByteArray m_role;
    QList<QVariantMap> m_rows;
    QSet<qint64> m_greeted;
};
