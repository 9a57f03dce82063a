import QtQuick
import Velk.App
import Velk.Host

//! A line at the top of the screen that tells how the connection to the server stands, while that is worth telling.
SceneObject {
    id: line

    implicitWidth: pill.width
    implicitHeight: pill.height

    SocketStatus { id: status }

    Surface {
        id: pill
        anchors.horizontalCenter: parent.horizontalCenter
        width: words.implicitWidth + 96
        height: 64
        radius: height / 2
        color: [Theme.message, Theme.info, Theme.warning, Theme.success, Theme.error][status.kind]
        opacity: status.shown ? 1 : 0
        Behavior on opacity { NumberAnimation { duration: Theme.tabTime } }

        Label {
            id: words
            anchors.centerIn: parent
            text: status.text
            size: Theme.captionSize
            color: "white"
        }
    }
}
