import QtQuick
import Velk.App
import Velk.Host
import Velk.Shelem

//! The king lays six cards aside.
SceneObject {
    id: panel

    readonly property alias hand: extra
    readonly property var places: [0, 1, 2, 3, 4, 5].map(i => Qt.point(540 + (i % 3 - 1) * 154, 604 + Math.floor(i / 3) * 212))

    objectName: "ExtraCards"
    active: false
    width: 1080
    height: 1920

    ShelemUIRemoveExtraCards {
        id: extra
        own: true
        places: panel.places
        firstPlace: Qt.point(540, 710)
        shownPlace: Qt.point(540, 665)
    }
    Repeater {
        model: panel.places
        Surface {
            required property point modelData
            x: modelData.x - width / 2
            y: modelData.y - height / 2
            width: 176 * extra.cardSize
            height: 246 * extra.cardSize
            radius: 18
            color: "#40000000"
            border: 5
            borderColor: "#66FFFFFF"
        }
    }
    Heading {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 972 - height / 2
        text: "شش برگی را که نمی‌خواهی اینجا بگذار"
        size: Theme.bodySize
        color: Theme.ivory
    }
    Button {
        objectName: "layAside"
        x: 240
        y: 1030
        width: 600
        height: 136
        enabled: extra.canFinish
        style: Theme.Green
        text: "کنار بگذار"
        onClicked: extra.SendExtraToServer()
    }
}
