#pragma once

#include "Core/Records/Room.h"

#include <QObject>
#include <QtQml/qqmlregistration.h>

//! Opens a game against bots without the way through the lobby, in a made-up room.
class PracticeTable : public QObject {
    Q_OBJECT
    QML_ELEMENT

public:
    using QObject::QObject;

    //! A game by its catalogue name. `points` end it.
    Q_INVOKABLE static void open(const QString& gameName, int points = 3);

    //! A room with the user on the first chair.
    static std::shared_ptr<Room> makeRoom(int points);
    //! Loads the game's scene for a room, as the lobby does.
    static void enter(const QString& gameName, const std::shared_ptr<Room>& room);
};
