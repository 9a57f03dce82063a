import QtQuick
import Velk.App
import Velk.Host

//! A line that tells how the connection to the server stands, while that is worth telling. It lies above all scenes,
//! at the upper edge, where pages have nothing to read or to touch.
SceneObject {
    anchors.fill: parent

    SocketStatus { id: status }

    ScreenCanvas {
        Surface {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 2
            width: words.implicitWidth + 64
            height: 44
            radius: height / 2
            color: [Theme.message, Theme.info, Theme.warning, Theme.success, Theme.error][status.kind]
            opacity: status.shown ? 1 : 0
            Behavior on opacity { NumberAnimation { duration: Theme.tabTime } }

            Label {
                id: words
                anchors.centerIn: parent
                text: status.text
                size: Theme.smallestSize
                color: "white"
            }
        }
    }
}
