/*
 * Registers the older score panel as a developer screen of Spades during static initialisation.
 */
#include "Core/App/Feature.h"

static const Feature screens = Feature("Velk.Spades")
                                   .developerScreen("Spades scores", "the older panel, by king and bid",
                                                    "ui/history", "Developer/OldScorePage.qml");
