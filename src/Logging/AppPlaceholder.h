/*
 * Registers a QML type that adds nothing of its own to QObject.
 */
#pragma once
#include <QObject>
#include <QtQml/qqmlregistration.h>
class AppPlaceholder : public QObject {
    Q_OBJECT
    QML_ELEMENT
};
