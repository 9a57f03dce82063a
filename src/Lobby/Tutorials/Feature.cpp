/*
 * Declares the tutorials' QML file as a part among services.
 */
#include "Core/App/Feature.h"

static const Feature tutorials = Feature("Velk.Tutorials").part(Feature::Services, "Tutorials.qml", 200);
