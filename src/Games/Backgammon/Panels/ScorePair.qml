import QtQuick
import Velk.App
import Velk.Backgammon

//! Both players, and their points between them.
Row {
    id: pair

    required property BackgamonPlayer white
    required property BackgamonPlayer black
    property int whiteScore: white.score
    property int blackScore: black.score

    spacing: 40

    component Side: Column {
        id: side
        required property BackgamonPlayer player
        width: 260
        spacing: 20
        Avatar {
            width: 190
            anchors.horizontalCenter: parent.horizontalCenter
            user: side.player.user
        }
        Label {
            width: parent.width
            text: side.player.name
            bold: true
            horizontalAlignment: Text.AlignHCenter
        }
    }
    Side { player: pair.black }
    NumberLabel {
        width: 240
        // Digits run left to right: the player at the left comes first
        value: pair.blackScore + " : " + pair.whiteScore
        size: Theme.displaySize
        horizontalAlignment: Text.AlignHCenter
    }
    Side { player: pair.white }
}
