import QtQuick
import Velk.App
import Velk.Kit
import Velk.Spades

//! The end of the game: both sides with their scores, the winners first.
ResultPage {
    id: page

    required property SpadesManager table
    required property SpadesTable scores

    won: scores.winner !== 1
    title: scores.winner < 0 ? "مساوی!" : won ? "بردید!" : "باختید!"
    face: table.userOn(0)
    onLeaving: table.LeaveRoom()

    Repeater {
        model: page.scores.winner === 1 ? [1, 0] : [0, 1]
        Row {
            id: team
            required property int modelData
            required property int index
            anchors.horizontalCenter: parent.horizontalCenter
            layoutDirection: Qt.RightToLeft
            spacing: 36
            Repeater {
                model: [team.modelData, team.modelData + 2]
                Column {
                    id: player
                    required property int modelData
                    width: 250
                    spacing: 8
                    Avatar {
                        id: face
                        anchors.horizontalCenter: parent.horizontalCenter
                        width: team.index ? 116 : 150
                        user: page.table.userOn(player.modelData)
                        ringColor: team.modelData ? Theme.pomegranate : Theme.turquoise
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
                objectName: "teamScore" + team.modelData
                anchors.verticalCenter: parent.verticalCenter
                width: 190
                value: team.modelData ? page.scores.otherScore : page.scores.ownScore
                size: 72
                color: team.index ? Theme.inkSoft : Theme.saffronDeep
                horizontalAlignment: Text.AlignHCenter
            }
        }
    }
}
