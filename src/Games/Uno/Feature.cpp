/*
 * Ties the feature name Velk.Uno to the scene UNO and its QML file.
 */
#include "Core/App/Feature.h"

static const Feature uno = Feature("Velk.Uno").scene("UNO", "UnoScene.qml");
