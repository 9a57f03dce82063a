/*
 * Registers the Shelem scene as a feature during static initialization.
 */
#include "Core/App/Feature.h"

static const Feature shelem = Feature("Velk.Shelem").scene("Shelem", "ShelemScene.qml");
