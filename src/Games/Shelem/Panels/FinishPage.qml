import QtQuick
import Velk.App
import Velk.Host
import Velk.Kit
import Velk.Shelem

//! The end of the game: the winning team, then the other.
SceneObject {
    id: page

    required property ShelemUIManager table
    required property ShelemUIOwnerPanel scores

    objectName: "FinishPanel"
    active: false
    anchors.fill: parent

    ShelemUIFinishGame { id: finish }

    component Team: Row {
        id: team
        required property var chairs
        required property int total
        property bool winner: false
        anchors.horizontalCenter: parent.horizontalCenter
        layoutDirection: Qt.RightToLeft
        spacing: 36
        Repeater {
            model: team.chairs
            Column {
                id: player
                required property int modelData
                width: 250
                spacing: 8
                Avatar {
                    id: face
                    anchors.horizontalCenter: parent.horizontalCenter
                    width: team.winner ? 150 : 116
                    user: page.table.userOn(player.modelData)
                    ringColor: page.table.placeOf(player.modelData) % 2 ? Theme.pomegranate : Theme.turquoise
                }
                Label {
                    width: parent.width
                    text: face.userName
                    size: Theme.secondarySize
                    bold: true
                    horizontalAlignment: Text.AlignHCenter
                }
            }
        }
        NumberLabel {
            anchors.verticalCenter: parent.verticalCenter
            width: 180
            value: "\u200E" + team.total
            size: Theme.displaySize
            color: team.winner ? Theme.saffronDeep : Theme.inkSoft
            horizontalAlignment: Text.AlignHCenter
        }
    }
    ResultPage {
        won: finish.isWon
        title: finish.isWon ? "بردید!" : "باختید!"
        face: page.table.userOn(page.table.seatCount ? page.table.seatAt(0) : -1)
        onLeaving: finish.BackToVelk()

        Team {
            winner: true
            chairs: finish.chairs.slice(0, 2)
            total: finish.isWon ? page.scores.ownerTotalScore : page.scores.enemyTotalScore
        }
        Team {
            chairs: finish.chairs.slice(2, 4)
            total: finish.isWon ? page.scores.enemyTotalScore : page.scores.ownerTotalScore
        }
    }
}
