/*
 * Registers the older profile panels and two developer screens with their titles and QML files,
 * through an object built at static initialisation.
 */
#include "Core/App/Feature.h"

static const Feature screens =
    Feature("Velk.Profile")
        .part(Feature::Panels, "Developer/OldProfilePanels.qml", 51)
        .developerScreen("Picture calls", "the gallery's web API", "ui/profile",
                         "Developer/PicturesBench.qml")
        .developerScreen("Older people screens", "search, lists, card and birth date", "ui/friends",
                         "Developer/OldScreens.qml");
