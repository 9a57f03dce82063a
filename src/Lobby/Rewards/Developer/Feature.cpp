/*
 * Declares the developer screen that shows the reward controllers as part of Velk.Rewards.
 */
#include "Core/App/Feature.h"

static const Feature screens = Feature("Velk.Rewards")
                                   .developerScreen("Reward controllers", "calendar and mine by their events",
                                                    "ui/gift", "Developer/ControllersBench.qml");
