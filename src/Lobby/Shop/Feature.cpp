/*
 * Declares the shop as a menu tab with its page.
 */
#include "Core/App/Feature.h"

static const Feature shop = Feature("Velk.Shop").menuTab("shop", "ShopPage.qml");
