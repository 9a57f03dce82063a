/*
 * Declares the Velk.Friends feature: its services and the social menu tab.
 */
#include "Core/App/Feature.h"

static const Feature friends = Feature("Velk.Friends")
                                   .part(Feature::Services, "FriendServices.qml", 100)
                                   .menuTab("social", "SocialPage.qml");
