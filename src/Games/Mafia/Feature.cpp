#include "Core/App/Feature.h"

static const Feature mafia = Feature("Velk.Mafia").scene("Mafia", "MafiaScene.qml");
