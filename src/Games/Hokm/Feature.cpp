/*
 * Builds the Hokm feature with its scene during static initialisation.
 */
#include "Core/App/Feature.h"

static const Feature hokm = Feature("Velk.Hokm").scene("Hokm", "HokmScene.qml");
