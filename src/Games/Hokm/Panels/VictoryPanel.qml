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

    ResultPage {
        id: page

        readonly property bool isOwnFirst: victory.chairs.length > 0 && panel.table.placeOf(victory.chairs[0]) % 2 === 0
        function team(isFirst: bool, score: int): var {
            const chairs = isFirst ? victory.chairs.slice(0, 2) : victory.chairs.slice(2, 4);
            return { users: chairs.map(chair => panel.table.userOn(chair)), names: chairs.map(chair => victory.names[chair]), score: score };
        }

        title: panel.table.isViewer ? "پایان بازی" : victory.isWon ? "بردی!" : "باختی!"
        winner: isOwnFirst ? 0 : 1
        watched: panel.table.isViewer
        face: panel.table.userAt(panel.table.isViewer ? panel.table.placeOf(victory.chairs[0] ?? 0) : 0, panel.table.seatCount)
        own: team(isOwnFirst, panel.scores.ownRounds)
        other: team(!isOwnFirst, panel.scores.otherRounds)
        reason: panel.network.endReason
        onLeaving: victory.BackToVelk()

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
