#include "Core/App/Feature.h"

static const Feature shop =
    Feature("Velk.Shop")
        .menuTab("shop", "ShopPage.qml")
        .developerScreen("Older shop", "coins on a fixed number of places", "ui/shop", "OldShopPage.qml");
