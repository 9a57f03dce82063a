#include "Core/App/Feature.h"

static const Feature screens = Feature("Velk.Leaderboard")
                                   .developerScreen("Leaderboard calls", "the shared session and its cache",
                                                    "ui/leaderboard", "Developer/LeaderboardBench.qml");
