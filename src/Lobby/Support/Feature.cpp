/*
 * Registers the support's services, panels and menu tab by a static object built at load.
 */
#include "Core/App/Feature.h"

static const Feature support = Feature("Velk.Support")
                                   .part(Feature::Services, "SupportServices.qml", 110)
                                   .part(Feature::Panels, "SupportPanels.qml", 60)
                                   .menuTab("support", "SupportTab.qml");
