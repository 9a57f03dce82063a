/*
 * Registers the attribution service's QML part during static initialization.
 */
#include "Core/App/Feature.h"

static const Feature attribution =
    Feature("Velk.Attribution").part(Feature::Services, "Bootstrap/AttributionService.qml", -1000);
