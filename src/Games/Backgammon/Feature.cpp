/*
 * Declares the backgammon feature and its scene during static initialisation.
 */
#include "Core/App/Feature.h"

static const Feature backgammon = Feature("Velk.Backgammon").scene("Backgammon", "BackgammonScene.qml");
