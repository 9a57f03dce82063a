import QtQuick
import Velk.App
import Velk.DevTools
import Velk.Host

//! For developers: calls of the sticker API.
SceneObject {
    StickerApiTester { id: tester }
    HarnessPage { harness: tester }
}
