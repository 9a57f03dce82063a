#include "Core/App/Feature.h"

static const Feature tutorials = Feature("Velk.Tutorials")
                                     .part(Feature::Services, "Tutorials.qml", 200)
                                     .developerScreen("Guided tutorials", "starts any of them on this screen",
                                                      "ui/help", "TutorialBench.qml");
