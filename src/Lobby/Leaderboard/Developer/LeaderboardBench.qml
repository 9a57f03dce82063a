import QtQuick
import Velk.App
import Velk.Host
import Velk.Leaderboard

//! For developers: the leaderboard session.
SceneObject {
    LeaderboardApiTester { id: tester }
    HarnessPage { harness: tester }
}
