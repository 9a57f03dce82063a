import QtQuick
import Velk.App
import Velk.Host

//! Covers a game while its connection is lost. A game's scene has one, above its table.
SceneObject {
    anchors.fill: parent

    SceneObject {
        id: cover
        objectName: "reconnect"
        anchors.fill: parent
        active: false

        Rectangle {
            anchors.fill: parent
            color: Theme.scrim
        }
        TouchBlocker { anchors.fill: parent }
        SceneObject {
            anchors.fill: parent
            Column {
                anchors.centerIn: parent
                spacing: 32
                Picture {
                    anchors.horizontalCenter: parent.horizontalCenter
                    width: 200
                    height: 200
                    source: "ui/wifi-off"
                    tint: Theme.saffronLight
                }
                Heading {
                    text: "در حال اتصال دوباره…"
                    color: "white"
                }
            }
        }
    }
    OnlineModeGame { reconnectPanel: cover }
}
