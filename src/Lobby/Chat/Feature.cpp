/*
 * Declares the Velk.Chat feature during static initialisation: its services, its conversation view
 * and its menu tab.
 */
#include "Core/App/Feature.h"

static const Feature chat = Feature("Velk.Chat")
                                .part(Feature::Services, "ChatServices.qml")
                                .part(Feature::AbovePanels, "ConversationView.qml")
                                .menuTab("conversations", "ConversationsPage.qml");
