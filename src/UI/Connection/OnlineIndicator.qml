import QtQuick
import Velk.App
import Velk.Host

//! Whether the app is online, at the lower left of a portrait: a quiet dot on its rim, or a mark that cannot be
//! missed. Touching that one tries again.
SceneObject {
    implicitWidth: 72
    implicitHeight: 72

    SceneObject {
        id: online
        objectName: "online"
        anchors.fill: parent
        active: false
        Surface {
            anchors { right: parent.right; top: parent.top }
            width: 36
            height: 36
            radius: 18
            color: Theme.pistachio
            border: 4
            borderColor: Theme.night800
        }
    }
    SceneObject {
        id: offline
        objectName: "offline"
        // Shaken, so not held by anchors
        width: parent.width
        height: parent.height
        active: false
        Surface {
            anchors.fill: parent
            radius: height / 2
            color: Theme.pomegranate
            edge: 6
            edgeColor: Theme.pomegranateDeep
            Picture {
                anchors { centerIn: parent; verticalCenterOffset: -3 }
                width: 44
                height: 44
                source: "ui/wifi-off"
                tint: "white"
            }
            Touch { onClicked: wayBack.TryNow() }
        }
    }
    ReturnOnline { id: wayBack }
    UIOnlineIndicator {
        iconOnline: online
        iconOffline: offline
    }
}
