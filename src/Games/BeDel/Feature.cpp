/*
 * Registers BeDel as a feature with its scene, during static initialisation.
 */
#include "Core/App/Feature.h"

static const Feature bedel = Feature("Velk.BeDel").scene("BeDel", "BeDelScene.qml");
