import QtQuick
import Velk.App
import Velk.DevTools
import Velk.Host

//! For developers: calls of the friends API.
SceneObject {
    FriendApiTester { id: tester }
    HarnessPage { harness: tester }
}
