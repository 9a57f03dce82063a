import QtQuick
import Velk.App
import Velk.Kit

//! A seat's place beside the board: face with the turn's time, name, a line about the game, and the score.
Surface {
    id: plate

    required property string name
    required property var user
    //! The chair, for the player's words and stickers; -1 where nobody talks.
    property int chair: -1
    property string detail
    //! Stands before `detail`, for instance a checker of the player's colour.
    property string detailIcon
    property int score: 0
    //! Share of the turn's time that is left; below 0 there is no clock.
    property real time: -1
    //! It is this player's turn.
    property bool highlighted: false
    //! More facts, left of the name.
    default property alias extras: extra.data

    //! Shows points just won.
    function addPoints(points) {
        plus.value = "+" + points;
        flight.restart();
    }

    implicitWidth: 1048
    implicitHeight: 128
    radius: Theme.rowRadius
    color: highlighted ? "#8C0F7F7C" : Theme.glass
    border: highlighted ? 4 : 3
    borderColor: highlighted ? Theme.turquoise : Theme.glassBorder

    Avatar {
        id: face
        width: 108
        anchors { right: parent.right; rightMargin: 22; verticalCenter: parent.verticalCenter }
        user: plate.user
        turn: plate.time
        buttonAction: ProfileImage.ShowMiniProfileWithGame
    }
    Loader {
        active: plate.chair >= 0
        anchors.fill: face
        sourceComponent: SeatBubble { chair: plate.chair }
    }
    Label {
        anchors { right: face.left; rightMargin: 28; left: extra.right; leftMargin: 16 }
        y: 36 - height / 2
        text: plate.name
        size: Theme.nameSize
        fontSizeMode: Text.HorizontalFit
        minimumPixelSize: Theme.tableSize
        bold: true
        color: Theme.ivory
    }
    Row {
        anchors { right: face.left; rightMargin: 28 }
        y: 92 - height / 2
        layoutDirection: Qt.RightToLeft
        spacing: 12
        Picture {
            visible: plate.detailIcon
            width: 40
            height: 40
            anchors.verticalCenter: parent.verticalCenter
            source: plate.detailIcon
        }
        NumberLabel {
            value: plate.detail
            bold: false
            size: Theme.secondarySize
            color: Theme.lilac
        }
    }
    Block {
        id: scores
        width: 196
        height: 96
        x: 22
        anchors.verticalCenter: parent.verticalCenter
        style: Theme.Yellow
        elevation: 0
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            y: scores.faceCenter - height / 2
            layoutDirection: Qt.RightToLeft
            spacing: 14
            ScoreNumber {
                value: plate.score
                color: Theme.inkGold
            }
            Label {
                anchors.verticalCenter: parent.verticalCenter
                text: "امتیاز"
                size: Theme.tableSize
                bold: true
                color: Theme.inkGold
            }
        }
    }
    Row {
        id: extra
        anchors { left: scores.right; leftMargin: 16; verticalCenter: parent.verticalCenter }
        spacing: 12
    }
    NumberLabel {
        id: plus
        anchors.horizontalCenter: scores.horizontalCenter
        value: ""
        size: Theme.displaySize
        color: Theme.saffronLight
        opacity: 0
        SequentialAnimation {
            id: flight
            PropertyAction { target: plus; property: "opacity"; value: 1 }
            NumberAnimation { target: plus; property: "y"; from: 0; to: -90; duration: 900; easing.type: Easing.OutCubic }
            NumberAnimation { target: plus; property: "opacity"; to: 0; duration: 300 }
        }
    }
}
