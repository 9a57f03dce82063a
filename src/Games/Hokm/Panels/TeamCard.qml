import QtQuick
import Velk.App
import Velk.Hokm

//! One team between two rounds: its players, its score, and its tricks of the last round.
Surface {
    id: team

    required property HokmeManager table
    required property string name
    required property color ink
    required property color deep
    //! Places on the screen of both players.
    required property var places
    required property int rounds
    required property int tricks
    property int gain: 0
    //! The place of the king, or -1.
    property int king: -1

    width: 428
    height: 640
    radius: Theme.rowRadius
    topColor: Qt.lighter(deep, 1.25)
    color: deep
    edge: 12
    edgeColor: Qt.darker(deep, 1.5)

    Heading {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 12
        text: team.name
        size: Theme.sectionSize
        color: "white"
    }
    Repeater {
        model: team.places
        Column {
            id: player
            required property int modelData
            required property int index
            readonly property var user: team.table.userAt(modelData, team.table.seatCount)
            x: index ? 24 : 224
            y: 132
            width: 180
            spacing: 6
            Avatar {
                id: face
                anchors.horizontalCenter: parent.horizontalCenter
                width: 140
                user: player.user
                ringColor: team.ink
                Picture {
                    visible: player.modelData === team.king
                    width: 84
                    height: 67
                    anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.top; bottomMargin: -22 }
                    source: "parts/crown"
                }
            }
            Label {
                width: parent.width
                text: face.userName
                size: Theme.secondarySize
                bold: true
                color: "white"
                horizontalAlignment: Text.AlignHCenter
            }
        }
    }
    NumberLabel {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 434 - height / 2
        value: team.rounds
        size: 150
        color: "white"
    }
    Surface {
        visible: team.gain > 0
        x: 292
        y: 372
        width: 104
        height: 76
        radius: 30
        color: Theme.saffron
        edge: 8
        edgeColor: Theme.saffronDeep
        NumberLabel {
            anchors { centerIn: parent; verticalCenterOffset: -4 }
            value: "+" + team.gain
            size: Theme.sectionSize
            color: Theme.inkGold
        }
    }
    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 528
        spacing: 6
        layoutDirection: Qt.RightToLeft
        Repeater {
            model: 7
            Picture {
                required property int index
                width: 46
                height: 64
                source: "cards/back"
                opacity: index < team.tricks ? 1 : 0.2
            }
        }
    }
}
