/*
 * An empty QObject type that QML can create by name.
 */
#pragma once
#include <QObject>
#include <QtQml/qqmlregistration.h>
class Placeholder : public QObject {
    Q_OBJECT
    QML_ELEMENT
};
