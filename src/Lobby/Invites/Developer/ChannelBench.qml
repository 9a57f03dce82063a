import QtQuick
import Velk.App
import Velk.Host
import Velk.Invites

//! For developers: calls of the channels' rewards.
SceneObject {
    SocialMediaRewardApiTester { id: tester }
    HarnessPage { harness: tester }
}
