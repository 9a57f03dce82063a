#include "Core/App/Feature.h"

static const Feature screens =
    Feature("Velk.Mafia")
        .developerScreen("Mafia", "acts for one seat of the table", "ui/hand", "Developer/SeatTestPage.qml");
