#include "Core/App/Feature.h"

static const Feature login = Feature("Velk.Login").part(Feature::Panels, "LoginPanels.qml", 10);
