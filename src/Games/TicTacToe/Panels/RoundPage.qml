import QtQuick
import Velk.App
import Velk.Kit
import Velk.TicTacToe

//! Who has won a round, and the score.
Item {
    id: page

    required property bool won
    required property string title
    //! The plates at the right and at the left: each score stands on its owner's side.
    required property TicTacToePlate near
    required property TicTacToePlate far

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
    Row {
        anchors { horizontalCenter: parent.horizontalCenter; top: ribbon.bottom; topMargin: 24 }
        layoutDirection: Qt.RightToLeft
        spacing: 40
        Avatar { width: 150; user: page.near.user; ringColor: Theme.turquoise }
        ScoreNumber {
            objectName: "nearScore"
            width: 130
            height: 150
            value: page.near.player.score
            digits: 120
            color: Theme.turquoiseLight
            horizontalAlignment: Text.AlignHCenter
        }
        ScoreNumber {
            objectName: "farScore"
            width: 130
            height: 150
            value: page.far.player.score
            digits: 120
            color: Theme.rose
            horizontalAlignment: Text.AlignHCenter
        }
        Avatar { width: 150; user: page.far.user; ringColor: Theme.pomegranate }
    }
}
