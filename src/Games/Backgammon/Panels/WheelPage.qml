import QtQuick
import Velk.App
import Velk.Backgammon
import Velk.Host

//! Which side begins: the wheel stops below the pointer on that side's colour.
SceneObject {
    id: page

    required property BackgamonPlayer white
    required property BackgamonPlayer black

    objectName: "StartPanel"
    active: false
    anchors.fill: parent

    BackgamonStartTurn { id: start }

    Rectangle {
        anchors.fill: parent
        color: Theme.scrim
    }
    MouseArea { anchors.fill: parent }
    Heading {
        anchors { horizontalCenter: parent.horizontalCenter; bottom: wheel.top; bottomMargin: 130 }
        text: "چه کسی شروع می‌کند؟"
        color: Theme.ivory
    }
    Picture {
        id: wheel
        width: 640
        height: 640
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.verticalCenter; verticalCenterOffset: -80 }
        source: "backgammon/wheel"
        rotation: start.angle
    }
    Picture {
        width: 96
        height: 96
        anchors { horizontalCenter: parent.horizontalCenter; top: wheel.top; topMargin: -52 }
        source: "ui/pointer"
        tint: Theme.pomegranate
    }
    Row {
        anchors { horizontalCenter: parent.horizontalCenter; top: wheel.bottom; topMargin: 70 }
        spacing: 60
        Repeater {
            model: [page.black, page.white]
            Surface {
                id: seat
                required property BackgamonPlayer modelData
                readonly property bool isStarter: start.starter === modelData.side
                width: 420
                height: 330
                radius: Theme.cardRadius
                color: isStarter ? "#8C0F7F7C" : Theme.glass
                border: isStarter ? 6 : 3
                borderColor: isStarter ? Theme.saffron : Theme.glassBorder
                Avatar {
                    width: 170
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: 32
                    user: seat.modelData.user
                }
                Row {
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: 236
                    layoutDirection: Qt.RightToLeft
                    spacing: 14
                    Picture {
                        anchors.verticalCenter: parent.verticalCenter
                        width: 48
                        height: 48
                        source: seat.modelData.side === 1 ? "backgammon/checker-black" : "backgammon/checker-white"
                    }
                    Label {
                        width: Math.min(implicitWidth, 300)
                        text: seat.modelData.name
                        color: Theme.ivory
                        bold: true
                    }
                }
            }
        }
    }
}
