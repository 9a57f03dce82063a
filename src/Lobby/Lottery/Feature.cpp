/*
 * Declares the lottery feature: its panel and its events tab.
 */
#include "Core/App/Feature.h"

static const Feature lottery = Feature("Velk.Lottery")
                                   .part(Feature::Panels, "LotteryPanel.qml", 95)
                                   .menuTab("events", "LotteryBanners.qml");
