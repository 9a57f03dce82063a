import QtQuick
import Velk.App
import Velk.Host

//! The end of the game.
SceneObject {
    id: page

    required property BackgamonPlayer white
    required property BackgamonPlayer black

    objectName: "VictoryPanel"
    active: false
    anchors.fill: parent

    BackgamonVictory { id: victory }

    ResultPage {
        won: !victory.isLost
        title: victory.isLost ? "باختی!" : victory.isOwnGame ? "بردی!" : "پایان بازی"
        winnerAvatar: victory.winner?.avatar ?? ""
        onLeaving: victory.Exit()

        Heading {
            width: parent.width
            text: "برنده: " + (victory.winner?.name ?? "")
            size: Theme.sectionSize
            color: Theme.inkSoft
            horizontalAlignment: Text.AlignHCenter
        }
        ScorePair {
            width: parent.width
            white: page.white
            black: page.black
        }
    }
}
