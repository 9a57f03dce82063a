import QtQuick
import Velk.App
import Velk.Backgammon
import Velk.Host

//! The score between two rounds.
SceneObject {
    id: page

    required property BackgamonPlayer white
    required property BackgamonPlayer black

    objectName: "ScorePanel"
    active: false
    anchors.fill: parent

    BackgamonReset { id: pause }

    Rectangle {
        anchors.fill: parent
        color: Theme.scrim
    }
    MouseArea { anchors.fill: parent }
    IvoryCard {
        anchors.centerIn: parent
        width: Math.min(940, parent.width - 2 * Theme.margin)
        height: 520
        patterned: true
        Heading {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 48
            text: "پایان دور"
        }
        ScorePair {
            y: 160
            anchors.horizontalCenter: parent.horizontalCenter
            white: page.white
            black: page.black
            whiteScore: pause.score0
            blackScore: pause.score1
        }
    }
}
