#include "Core/App/Feature.h"

static const Feature leaderboard =
    Feature("Velk.Leaderboard")
        .menuTab("leaderboard", "LeaderboardPage.qml")
        .developerScreen("Leaderboard calls", "the shared session and its cache", "ui/leaderboard",
                         "LeaderboardBench.qml");
