import QtQuick
import Velk.App
import Velk.BeDel
import Velk.Kit

//! What a player has taken: the points of the game, and the tricks of the round as backs beside the face.
Item {
    id: score

    required property BedelPlayer player
    //! The corner of the tricks, from the face's.
    required property point pile

    anchors.fill: parent

    Surface {
        anchors { horizontalCenter: parent.horizontalCenter; top: parent.bottom; topMargin: 54 }
        width: 110
        height: 60
        radius: 24
        color: Theme.saffron
        edge: 7
        edgeColor: Theme.saffronDeep
        ScoreNumber {
            objectName: "score" + score.player.place
            anchors { centerIn: parent; verticalCenterOffset: -4 }
            value: score.player.score
            digits: Theme.sectionSize
            color: Theme.inkGold
        }
    }
    TrickPile {
        x: score.pile.x
        y: score.pile.y
        tricks: score.player.tricks
    }
}
