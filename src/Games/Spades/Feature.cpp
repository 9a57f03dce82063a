/*
 * Registers the Spades scene with the app during static initialisation.
 */
#include "Core/App/Feature.h"

static const Feature spades = Feature("Velk.Spades").scene("Spades", "SpadesScene.qml");
