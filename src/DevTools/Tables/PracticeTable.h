#pragma once

#include "Core/Records/Room.h"

#include <QObject>
#include <QtQml/qqmlregistration.h>

//! Opens a game against bots without the way through the lobby, in a made-up room.
class PracticeTable : public QObject {
    Q_OBJECT
    QML_ELEMENT
    //! Games that have a table, by their catalogue names.
    Q_PROPERTY(QStringList games READ games CONSTANT)

public:
    using QObject::QObject;
    static QStringList games();

    //! A game by its catalogue name. `points` end it.
    Q_INVOKABLE static void open(const QString& gameName, int points = 3, int seats = 4);

    //! A room with the user on the first chair and up to nine others.
    static std::shared_ptr<Room> makeRoom(int points, int seats = 4);
    //! Loads the game's scene for a room, as the lobby does.
    static void enter(const QString& gameName, const std::shared_ptr<Room>& room);
};
