import QtQuick
import Velk.App
import Velk.Backgammon
import Velk.Host
import Velk.Kit

//! The end of the game.
SceneObject {
    id: page

    required property BackgamonPlayer white
    required property BackgamonPlayer black
    required property BackgamonNetwork network

    objectName: "VictoryPanel"
    active: false
    anchors.fill: parent

    BackgamonVictory { id: victory }

    ResultPage {
        won: !victory.isLost
        title: victory.isLost ? "باختی!" : victory.isOwnGame ? "بردی!" : "پایان بازی"
        face: victory.face
        reason: page.network.endReason
        onLeaving: victory.Exit()

        Heading {
            width: parent.width
            text: "برنده: " + victory.winnerName
            size: Theme.sectionSize
            color: Theme.inkSoft
            horizontalAlignment: Text.AlignHCenter
        }
        ScorePair {
            anchors.horizontalCenter: parent.horizontalCenter
            white: page.white
            black: page.black
        }
    }
}
