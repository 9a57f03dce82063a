/*
 * Declares the settings' QML pages as a part of the panels.
 */
#include "Core/App/Feature.h"

static const Feature settings = Feature("Velk.Settings").part(Feature::Panels, "SettingsPages.qml", 30);
