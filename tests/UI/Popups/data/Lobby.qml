import QtQuick
import Velk.App
import Velk.Host

SceneObject {
    ScreenCanvas {
        Ground { anchors.fill: parent }
        MouseArea {
            property int clicks: 0
            objectName: "below"
            anchors.fill: parent
            onClicked: ++clicks
        }
    }
    Popups {}
}
