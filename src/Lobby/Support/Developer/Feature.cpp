/*
 * Registers the support's developer screen, by a static object that is built at load.
 */
#include "Core/App/Feature.h"

static const Feature screens = Feature("Velk.Support")
                                   .developerScreen("Support", "the report's popups, the help mail",
                                                    "ui/help", "Developer/SupportBench.qml");
