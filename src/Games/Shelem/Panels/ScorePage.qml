import QtQuick
import Velk.App
import Velk.Host
import Velk.Shelem

//! The rounds so far: each team's total before and after, the bid between them, and the crown on the side that held
//! it.
SceneObject {
    id: page

    required property ShelemUIManager table

    function open() { scores.Show(true); }

    objectName: "ScorePanel"
    active: false
    anchors.fill: parent

    ShelemScorePanel { id: scores }

    component Team: Row {
        id: team
        required property var chairs
        spacing: 16
        layoutDirection: Qt.RightToLeft
        Repeater {
            model: team.chairs
            Avatar {
                required property int modelData
                width: 116
                user: page.table.userOn(page.table.seatCount ? modelData : -1)
                ringColor: page.table.placeOf(modelData) % 2 ? Theme.pomegranate : Theme.turquoise
            }
        }
    }
    component Total: NumberLabel {
        required property int points
        width: 150
        anchors.verticalCenter: parent.verticalCenter
        value: "\u200E" + points
        size: Theme.sectionSize
        horizontalAlignment: Text.AlignHCenter
    }

    Rectangle {
        anchors.fill: parent
        color: Theme.scrim
        opacity: Math.min(1, scores.size)
    }
    MouseArea { anchors.fill: parent }
    IvoryCard {
        id: card
        anchors.centerIn: parent
        width: 960
        height: rows.y + rows.height + (scores.hasBackButton ? 210 : 64)
        radius: Theme.dialogRadius
        scale: scores.size
        patterned: true
        elevation: 3

        Heading {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 40
            text: "امتیازها"
        }
        Team {
            x: 612
            y: 146
            chairs: [0, 2]
        }
        Team {
            x: 100
            y: 146
            chairs: [1, 3]
        }
        ListView {
            id: rows
            objectName: "roundScores"
            x: 32
            y: 296
            width: parent.width - 64
            height: Math.min(count, 8) * 108 - 12
            clip: true
            spacing: 12
            boundsBehavior: Flickable.StopAtBounds
            model: scores.cells
            onCountChanged: positionViewAtEnd()
            delegate: Surface {
                id: row
                required property var modelData
                width: rows.width
                height: 96
                radius: 36
                color: Theme.cardWhite
                border: 4
                borderColor: Theme.ivoryShade
                Total { x: 716; points: row.modelData.team0PastTotalScore; color: Theme.inkSoft }
                Total { x: 556; points: row.modelData.team0TotalScore }
                Total { x: 190; points: row.modelData.team1PastTotalScore; color: Theme.inkSoft }
                Total { x: 30; points: row.modelData.team1TotalScore }
                Block {
                    anchors.centerIn: parent
                    width: 124
                    height: 72
                    style: Theme.Yellow
                    elevation: 0
                    NumberLabel {
                        anchors.horizontalCenter: parent.horizontalCenter
                        y: parent.faceCenter - height / 2
                        value: row.modelData.selectedBid
                        size: Theme.sectionSize
                        color: Theme.inkGold
                    }
                }
                Picture {
                    x: row.modelData.crownIconTeam ? 336 : 508
                    anchors.verticalCenter: parent.verticalCenter
                    width: 52
                    height: 41
                    source: "parts/crown"
                }
            }
        }
        Button {
            objectName: "closeScores"
            visible: scores.hasBackButton
            anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 48 }
            width: 500
            height: 128
            style: Theme.Green
            text: "باشه"
            onClicked: scores.Hide()
        }
    }
}
