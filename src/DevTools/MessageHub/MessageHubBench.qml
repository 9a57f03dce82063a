import QtQuick
import Velk.App
import Velk.DevTools
import Velk.Host

//! Texts that components of the app send each other.
SceneObject {
    anchors.fill: parent

    SceneObject {
        objectName: "Hub"
        TestServer {}
        Test {}
    }
    SceneObject {
        id: first
        objectName: "First client"
        TestClient {}
    }
    SceneObject {
        id: second
        objectName: "Second client"
        active: false
        TestClient {}
    }

    Column {
        id: deeds
        x: Theme.margin
        width: parent.width - 2 * x
        spacing: Theme.gutter

        Label {
            width: parent.width
            text: "The space bar sends for as long as it is held."
            horizontalAlignment: Text.AlignLeft
            color: Theme.ivory
        }
        Repeater {
            model: [first, second]
            delegate: SettingsRow {
                required property var modelData
                icon: "ui/chat"
                text: modelData.objectName
                onClicked: modelData.active = !modelData.active
                Switch {
                    checked: modelData.active
                    onClicked: modelData.active = checked
                }
            }
        }
    }
    LogView {
        anchors { left: parent.left; right: parent.right; top: deeds.bottom; bottom: parent.bottom; margins: Theme.margin }
    }
}
