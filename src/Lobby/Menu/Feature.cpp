#include "Core/App/Feature.h"

static const Feature menu =
    Feature("Velk.Menu")
        .part(Feature::Panels, "MenuPanels.qml", 20)
        .developerScreen("Game choice", "the catalogue's records in two lists", "ui/play",
                         "GameChoicePage.qml")
        .developerScreen("Game room", "one game's own page", "ui/friends", "GameRoomPage.qml");
