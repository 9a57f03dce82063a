/*
 * Registers ProfilePanels.qml with the Velk.Profile feature during static initialisation.
 */
#include "Core/App/Feature.h"

static const Feature profile = Feature("Velk.Profile").part(Feature::Panels, "ProfilePanels.qml", 50);
