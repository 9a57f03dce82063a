import QtQuick
import Velk.App
import Velk.Kit
import Velk.TicTacToe

//! The winner of a round, for a moment, or of the match, with the way out.
Item {
    id: page

    required property TikTokToeVectory victory
    required property TikTokToeNetwork network

    anchors.fill: parent

    Loader {
        active: page.victory.isFinal
        anchors.fill: parent
        sourceComponent: ResultPage {
            won: !page.victory.isLost
            title: page.victory.title
            face: page.victory.face
            reason: page.network.endReason
            onLeaving: page.victory.BackToVelk()

            NumberLabel {
                anchors.horizontalCenter: parent.horizontalCenter
                value: page.victory.scores
                size: Theme.displaySize
                color: Theme.ink
            }
        }
    }
    Loader {
        active: !page.victory.isFinal
        anchors.fill: parent
        sourceComponent: RoundPage {
            won: !page.victory.isLost
            title: page.victory.title
            scores: page.victory.scores
        }
    }
}
