/*
 * Registers the invitations feature during static initialisation, with its panels and the two menu
 * tabs.
 */
#include "Core/App/Feature.h"

static const Feature invites = Feature("Velk.Invites")
                                   .part(Feature::Panels, "InvitePanels.qml", 60)
                                   .menuTab("rewards.invite", "InviteSection.qml")
                                   .menuTab("rewards.channels", "ChannelsSection.qml");
