#include "Core/App/Feature.h"

static const Feature profile =
    Feature("Velk.Profile")
        .part(Feature::Panels, "ProfilePanels.qml", 50)
        .developerScreen("Picture calls", "the gallery's web API", "ui/profile", "PicturesBench.qml")
        .developerScreen("Older people screens", "search, lists, card and birth date", "ui/friends",
                         "Legacy/OldScreens.qml");
