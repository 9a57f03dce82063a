#include "Core/App/Feature.h"

static const Feature mensch = Feature("Velk.Mensch").scene("Mensch", "MenschScene.qml");
