import QtQuick
import Velk.App
import Velk.DevTools
import Velk.Host

//! The web API of messages, and below it that of reminders.
SceneObject {
    anchors.fill: parent

    InboxApiTester { id: inbox }
    NotificationApiTester { id: reminders }
    Item {
        width: parent.width
        height: parent.height / 2
        HarnessPage { harness: inbox }
    }
    Item {
        y: parent.height / 2
        width: parent.width
        height: parent.height / 2
        HarnessPage { harness: reminders }
    }
}
