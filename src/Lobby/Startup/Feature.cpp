#include "Core/App/Feature.h"

static const Feature startup = Feature("Velk.Startup").part(Feature::Panels, "StartupPanels.qml", 0);
