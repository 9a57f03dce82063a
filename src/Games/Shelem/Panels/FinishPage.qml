import QtQuick
import Velk.App
import Velk.Host
import Velk.Kit
import Velk.Shelem

//! The end of the game.
SceneObject {
    id: page

    required property ShelemUIManager table
    required property ShelemUIOwnerPanel scores

    objectName: "FinishPanel"
    active: false
    anchors.fill: parent

    ShelemUIFinishGame { id: finish }

    ResultPage {
        function team(isWinner: bool): var {
            return (isWinner ? finish.chairs.slice(0, 2) : finish.chairs.slice(2, 4)).map(chair => page.table.userOn(chair));
        }

        title: finish.isWon ? "بردی!" : "باختی!"
        winner: finish.isWon ? 0 : 1
        face: page.table.userOn(page.table.seatCount ? page.table.seatAt(0) : -1)
        own: ({ users: team(finish.isWon), score: page.scores.ownerTotalScore })
        other: ({ users: team(!finish.isWon), score: page.scores.enemyTotalScore })
        onLeaving: finish.BackToVelk()
    }
}
