#include "Core/App/Feature.h"

static const Feature rooms = Feature("Velk.Rooms")
                                 .part(Feature::Services, "Shared/RoomServices.qml")
                                 .part(Feature::Panels, "RoomPanels.qml", 40)
                                 .part(Feature::AbovePanels, "Results/GameResultLayer.qml")
                                 .part(Feature::AbovePanels, "Return/ReturnLayer.qml");
