#pragma once

#include "Host/Log/Log.h"

#include <QObject>
#include <QPointer>
#include <QStringList>
#include <QtQml/qqmlregistration.h>

//! What the log has said since this page opened, the newest first, for pages whose results are told there.
class LogTail : public QObject {
    Q_OBJECT
    QML_ELEMENT
    //! As styled text.
    Q_PROPERTY(QStringList lines READ lines NOTIFY changed)

public:
    explicit LogTail(QObject* parent = nullptr);
    const QStringList& lines() const { return m_lines; }

signals:
    void changed();

private:
    void add(const QString& line);

    QStringList m_lines;
    host::LogSubscription m_listening;
};
