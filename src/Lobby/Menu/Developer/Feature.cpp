/*
 * Declares two developer screens of the menu and their QML pages through one static object.
 */
#include "Core/App/Feature.h"

static const Feature screens =
    Feature("Velk.Menu")
        .developerScreen("Game choice", "the catalogue's records in two lists", "ui/play",
                         "GameChoicePage.qml")
        .developerScreen("Game room", "one game's own page", "ui/friends", "Developer/GameRoomPage.qml");
