#include "Core/App/Feature.h"

static const Feature leaderboard = Feature("Velk.Leaderboard").menuTab("leaderboard", "LeaderboardPage.qml");
