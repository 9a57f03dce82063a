/*
 * Registers the developer page for attribution while static objects are being set up.
 */
#include "Core/App/Feature.h"

static const Feature screens = Feature("Velk.Attribution")
                                   .developerScreen("Attribution", "services, consent and the outbox",
                                                    "ui/share", "Developer/AttributionPage.qml");
