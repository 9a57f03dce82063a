import QtQuick
import Velk.App

//! The end of a game: who has won, against whom, and the way out.
Item {
    id: page

    property bool won: true
    required property string title
    //! The user whose result it is.
    property var face
    //! Why it is over, where the score doesn't tell: the other side has left.
    property string reason
    //! What the card says, for instance the final score.
    default property alias content: body.data

    signal leaving

    //! The whole stands in the middle of a taller screen.
    readonly property real lead: Math.max(0, (height - 1920) / 2)

    anchors.fill: parent

    Rectangle {
        anchors.fill: parent
        color: Theme.scrimDeep
    }
    MouseArea { anchors.fill: parent }
    Picture {
        visible: page.won
        anchors.centerIn: portrait
        width: 2400
        height: 2400
        source: "parts/rays"
        opacity: 0.8
        RotationAnimation on rotation { from: 0; to: 360; duration: Theme.raysTime; loops: Animation.Infinite; running: page.visible && page.won }
    }
    Picture {
        visible: page.won
        anchors.fill: parent
        source: "parts/confetti"
        crop: true
    }
    Avatar {
        id: portrait
        width: 320
        anchors.horizontalCenter: parent.horizontalCenter
        y: page.lead + 390
        user: page.face
    }
    Picture {
        visible: page.won
        width: 270
        height: 214
        anchors { horizontalCenter: parent.horizontalCenter; bottom: portrait.top; bottomMargin: -40 }
        source: "parts/crown"
    }
    Picture {
        id: ribbon
        width: 880
        height: 235
        anchors.horizontalCenter: parent.horizontalCenter
        y: page.lead + 630
        source: "parts/ribbon"
        tint: page.won ? "transparent" : Theme.night600
    }
    Heading {
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: ribbon.verticalCenter; verticalCenterOffset: -28 }
        text: page.title
        size: Theme.displaySize
        color: Theme.ivory
    }
    IvoryCard {
        id: card
        anchors.horizontalCenter: parent.horizontalCenter
        y: page.lead + 900
        width: Math.min(940, parent.width - 2 * Theme.margin)
        height: body.height + 96
        patterned: true
        Column {
            id: body
            x: 48
            y: 40
            width: parent.width - 96
            spacing: 24
            Label {
                objectName: "reason"
                visible: page.reason
                width: parent.width
                text: page.reason
                size: Theme.sectionSize
                bold: true
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.Wrap
            }
        }
    }
    Button {
        objectName: "leaveButton"
        anchors { horizontalCenter: parent.horizontalCenter; top: card.bottom; topMargin: 64 }
        width: 700
        height: 164
        style: Theme.Green
        text: "بازگشت"
        icon: "ui/home"
        onClicked: page.leaving()
    }
}
