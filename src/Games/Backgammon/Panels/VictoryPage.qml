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
    //! Whose side of the board is shown.
    required property BackgamonPlayer near
    required property int points
    required property BackgamonNetwork network

    objectName: "VictoryPanel"
    active: false
    anchors.fill: parent

    BackgamonVictory { id: victory }

    ResultPage {
        function side(player: BackgamonPlayer): var { return { users: [player.user], score: player.score }; }

        title: victory.isLost ? "باختی!" : victory.isOwnGame ? "بردی!" : "پایان بازی"
        winner: victory.winner === page.near ? 0 : 1
        watched: !victory.isOwnGame
        face: victory.face
        own: side(page.near)
        other: side(page.near === page.white ? page.black : page.white)
        terms: "تا " + page.points + " امتیاز"
        reason: page.network.endReason
        onLeaving: victory.Exit()
    }
}
