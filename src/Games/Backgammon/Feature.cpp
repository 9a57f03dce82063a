#include "Core/App/Feature.h"

static const Feature backgammon = Feature("Velk.Backgammon")
                                      .scene("Backgammon", "BackgammonScene.qml")
                                      .developerScreen("Backgammon", "fixed dice, and the bot's strength",
                                                       "ui/play", "Panels/TestDicePage.qml");
