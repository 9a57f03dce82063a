/*
 * Declares the services part and the menu tab of Velk.Rewards.
 */
#include "Core/App/Feature.h"

static const Feature rewards = Feature("Velk.Rewards")
                                   .part(Feature::Services, "RewardServices.qml", 200)
                                   .menuTab("rewards", "RewardsHub.qml");
