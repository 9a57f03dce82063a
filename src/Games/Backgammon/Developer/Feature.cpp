/*
 * Registers the developer page for backgammon when this static object is initialised.
 */
#include "Core/App/Feature.h"

static const Feature screens = Feature("Velk.Backgammon")
                                   .developerScreen("Backgammon", "fixed dice, and the bot's strength",
                                                    "ui/play", "Developer/TestDicePage.qml");
