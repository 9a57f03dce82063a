import QtQuick
import Velk.App
import Velk.Kit
import Velk.Shelem

//! Totals of both sides, what each has of the points it needs in this round, and the trump.
Surface {
    id: plate

    required property ShelemUIOwnerPanel scores
    required property ShelemUISetHokme trump

    signal clicked

    x: Theme.margin
    y: 20
    width: 888
    height: 148
    radius: Theme.rowRadius
    topColor: Theme.night600
    color: Theme.night700
    edge: 10
    edgeColor: Theme.night800
    elevation: 1

    component Side: Item {
        id: side
        required property string name
        required property color ink
        required property int total
        required property int points
        required property int goal
        width: 360
        height: 138
        Label {
            anchors.right: parent.right
            y: 42 - height / 2
            text: side.name
            size: Theme.secondarySize
            bold: true
            color: side.ink
        }
        ScoreNumber {
            y: 40 - height / 2
            value: side.total
            color: Theme.ivory
            horizontalAlignment: Text.AlignLeft
        }
        ProgressBar {
            y: 82
            x: 142
            width: 218
            height: 36
            value: side.goal > 0 ? Math.min(1, Math.max(0, side.points / side.goal)) : 0
            fillColor: side.ink
        }
        NumberLabel {
            y: 100 - height / 2
            width: 130
            value: "\u200E" + side.points + "/" + side.goal
            size: Theme.secondarySize
            color: Theme.ivory
            horizontalAlignment: Text.AlignLeft
        }
    }
    MouseArea {
        anchors.fill: parent
        onClicked: plate.clicked()
    }
    Side { x: 504; name: "امتیاز شما"; ink: Theme.turquoise; total: plate.scores.ownerTotalScore; points: plate.scores.ownerRoundScore; goal: plate.scores.maxOwnerToWinRound }
    Side { x: 24; name: "امتیاز آنها"; ink: "#F0516A"; total: plate.scores.enemyTotalScore; points: plate.scores.enemyRoundScore; goal: plate.scores.maxEnemyToWinRound }
    IvoryCard {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 12
        width: 92
        height: 116
        radius: 26
        edge: 10
        elevation: 1
        Picture {
            visible: plate.trump.icon >= 0
            width: 70
            height: 70
            x: 11
            y: 18
            scale: plate.trump.iconSize
            source: visible ? "suits/" + ["hearts", "clubs", "diamonds", "spades"][plate.trump.icon] : ""
        }
        Label {
            visible: plate.trump.icon < 0
            anchors { centerIn: parent; verticalCenterOffset: -6 }
            text: "؟"
            size: Theme.titleSize
            bold: true
            color: Theme.saffronDeep
        }
    }
}
