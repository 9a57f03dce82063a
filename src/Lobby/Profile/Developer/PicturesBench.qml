import QtQuick
import Velk.App
import Velk.Host
import Velk.Profile

//! For developers: calls of the picture gallery.
SceneObject {
    ProfilePicturesApiTester { id: tester }
    HarnessPage { harness: tester }
}
