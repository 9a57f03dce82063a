#include "Core/App/Feature.h"

static const Feature inbox =
    Feature("Velk.Inbox").part(Feature::Services, "InboxServices.qml").menuTab("inbox", "InboxPage.qml");
