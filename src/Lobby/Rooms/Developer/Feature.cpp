#include "Core/App/Feature.h"

static const Feature screens =
    Feature("Velk.Rooms")
        .developerScreen("All room settings", "with those that are left to a game's defaults", "ui/chair",
                         "Developer/AllSettingsPage.qml");
