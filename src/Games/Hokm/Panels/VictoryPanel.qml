import QtQuick
import Velk.App
import Velk.Hokm
import Velk.Host
import Velk.Kit

//! The end of the game: the winning team, then the other, with the score.
SceneObject {
    id: panel

    required property HokmeManager table
    required property HokmeTable scores
    required property HokmeNetwork network

    signal history

    objectName: "VictoryPanel"
    active: false
    anchors.fill: parent

    HokmeVectoryPanel { id: victory }

    component Team: Row {
        id: team
        required property var chairs
        required property int rounds
        property bool winner: false
        anchors.horizontalCenter: parent.horizontalCenter
        layoutDirection: Qt.RightToLeft
        spacing: 36
        Repeater {
            model: team.chairs
            Column {
                id: player
                required property int modelData
                readonly property var user: panel.table.userOn(modelData)
                width: 250
                spacing: 8
                Avatar {
                    id: face
                    anchors.horizontalCenter: parent.horizontalCenter
                    width: team.winner ? 150 : 116
                    user: player.user
                    ringColor: panel.table.placeOf(player.modelData) % 2 ? Theme.pomegranate : Theme.turquoise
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
            width: 130
            value: team.rounds
            size: Theme.displaySize
            color: team.winner ? Theme.saffronDeep : Theme.inkSoft
            horizontalAlignment: Text.AlignHCenter
        }
    }

    ResultPage {
        id: page
        readonly property bool ownFirst: victory.chairs.length > 0 && panel.table.placeOf(victory.chairs[0]) % 2 === 0
        won: victory.isWon || panel.table.isViewer
        title: panel.table.isViewer ? "پایان بازی" : victory.isWon ? "بردید!" : "باختید!"
        face: panel.table.userAt(panel.table.isViewer ? panel.table.placeOf(victory.chairs[0] ?? 0) : 0, panel.table.seatCount)
        reason: panel.network.endReason
        onLeaving: victory.BackToVelk()

        Team {
            winner: true
            chairs: victory.chairs.slice(0, 2)
            rounds: page.ownFirst ? panel.scores.ownRounds : panel.scores.otherRounds
        }
        Team {
            chairs: victory.chairs.slice(2, 4)
            rounds: page.ownFirst ? panel.scores.otherRounds : panel.scores.ownRounds
        }
        Button {
            objectName: "resultHistory"
            anchors.horizontalCenter: parent.horizontalCenter
            width: 560
            height: 108
            style: Theme.Ivory
            text: "دست‌های این دور"
            icon: "ui/history"
            size: 34
            onClicked: panel.history()
        }
    }
}
