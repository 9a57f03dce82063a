#pragma once

#include <QObject>
#include <QSizeF>
#include <QVariantMap>
#include <QtQml/qqmlregistration.h>

//! Tells the log what a row of the prizes' ladder shows.
class LotteryPrizeItemView : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool enableLogs MEMBER enableLogs)

public:
    using QObject::QObject;

    //! `prize` is an entry of LotteryEventController's `prizes`.
    Q_INVOKABLE void Bind(const QVariantMap& prize, QSizeF size) const;
    void Log(const QString& message) const;

    bool enableLogs = true;
};
