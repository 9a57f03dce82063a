import QtQuick
import Velk.App
import Velk.Friends
import Velk.Host

//! For developers: calls of the friends API.
SceneObject {
    FriendApiTester { id: tester }
    HarnessPage { harness: tester }
}
