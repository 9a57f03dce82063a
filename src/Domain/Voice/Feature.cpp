/*
 * Registers the voice feature during static initialisation, with VoiceService.qml as its services
 * part.
 */
#include "Core/App/Feature.h"

static const Feature voice = Feature("Velk.Voice").part(Feature::Services, "VoiceService.qml");
