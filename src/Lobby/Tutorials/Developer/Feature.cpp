/*
 * Declares the developer screen from which any guided tutorial can be started by hand.
 */
#include "Core/App/Feature.h"

static const Feature screens = Feature("Velk.Tutorials")
                                   .developerScreen("Guided tutorials", "starts any of them on this screen",
                                                    "ui/help", "Developer/TutorialBench.qml");
