import QtQuick
import Velk.App

//! Who has won a round, and the score.
Item {
    id: page

    required property bool won
    required property string title
    required property string scores

    anchors.fill: parent

    Rectangle {
        anchors.fill: parent
        color: Theme.scrim
    }
    MouseArea { anchors.fill: parent }
    Picture {
        id: ribbon
        anchors.centerIn: parent
        width: 880
        height: 235
        source: "parts/ribbon"
        tint: page.won ? "transparent" : Theme.night600
    }
    Heading {
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: ribbon.verticalCenter; verticalCenterOffset: -16 }
        text: page.title
        size: Theme.displaySize
        color: Theme.ivory
    }
    NumberLabel {
        anchors { horizontalCenter: parent.horizontalCenter; top: ribbon.bottom; topMargin: 24 }
        value: page.scores
        size: 120
        color: Theme.ivory
    }
}
