/*
 * Declares the Snakes and Ladders feature with its scene and QML file.
 */
#include "Core/App/Feature.h"

static const Feature snakes =
    Feature("Velk.SnakesAndLadders").scene("SnakesAndLadders", "SnakesAndLaddersScene.qml");
