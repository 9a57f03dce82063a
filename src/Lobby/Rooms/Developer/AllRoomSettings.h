#pragma once

#include <QObject>
#include <QVariantList>
#include <QtQml/qqmlregistration.h>

//! Opens the form of a room with all of its items, for any entry of the catalogue.
class AllRoomSettings : public QObject {
    Q_OBJECT
    QML_ELEMENT
    //! Each with `id`, `name` and `isOnline`.
    Q_PROPERTY(QVariantList games READ games CONSTANT)

public:
    using QObject::QObject;
    static QVariantList games();
    //! False when there is no such game.
    Q_INVOKABLE static bool open(int gameId);
};
