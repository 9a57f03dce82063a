import QtQuick
import Velk.App
import Velk.DevTools
import Velk.Host

//! Server time, user and room in one line at the top of the screen; a tap copies them.
SceneObject {
    id: line

    height: 96
    anchors { left: parent.left; right: parent.right }

    GameInformationForDebug { id: information }
    Surface {
        anchors.centerIn: parent
        width: words.implicitWidth + 48
        height: 56
        radius: 28
        color: Theme.scrimDeep
        Label {
            id: words
            anchors.centerIn: parent
            text: [information.utcNow, information.userId, information.roomId].filter(part => part).join("  •  ")
            size: Theme.smallestSize
            color: Theme.turquoiseLight
        }
        Touch { onClicked: information.copy() }
    }
}
