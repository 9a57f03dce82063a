#include "Core/App/Feature.h"

static const Feature screens = Feature("Velk.Invites")
                                   .developerScreen("Channel calls", "the web API of channel rewards",
                                                    "ui/share", "Developer/ChannelBench.qml");
