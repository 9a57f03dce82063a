import QtQuick
import Velk.App
import Velk.Host

//! A line that tells how the connection to the server stands, while that is worth telling. It lies above all scenes,
//! just below where pages have their header.
SceneObject {
    anchors.fill: parent

    SocketStatus { id: status }

    ScreenCanvas {
        Surface {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 168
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
}
