import QtQuick
import Velk.Kit
import Velk.TicTacToe

//! The winner of a round, for a moment, or of the match, with the way out.
Item {
    id: page

    required property TikTokToeVectory victory
    required property TikTokToeNetwork network
    required property TikTokToeManager table
    //! The plates at the right and at the left.
    required property TicTacToePlate near
    required property TicTacToePlate far

    anchors.fill: parent

    Loader {
        active: page.victory.isFinal
        anchors.fill: parent
        sourceComponent: ResultPage {
            title: page.victory.title
            winner: page.victory.winner === page.near.player.seat ? 0 : 1
            watched: page.table.isViewer
            face: page.victory.face
            own: ({ users: [page.near.user], score: page.near.player.score })
            other: ({ users: [page.far.user], score: page.far.player.score })
            terms: "تا " + page.table.round + " برد"
            reason: page.network.endReason
            onLeaving: page.victory.BackToVelk()
        }
    }
    Loader {
        active: !page.victory.isFinal
        anchors.fill: parent
        sourceComponent: RoundPage {
            won: !page.victory.isLost
            title: page.victory.title
            near: page.near
            far: page.far
        }
    }
}
