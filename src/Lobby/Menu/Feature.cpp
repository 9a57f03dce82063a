#include "Core/App/Feature.h"

static const Feature menu = Feature("Velk.Menu").part(Feature::Panels, "MenuPanels.qml", 20);
