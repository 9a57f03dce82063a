import QtQuick
import Velk.App
import Velk.Host
import Velk.Kit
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
    component Total: ScoreNumber {
        width: 150
        anchors.verticalCenter: parent.verticalCenter
        digits: Theme.sectionSize
        horizontalAlignment: Text.AlignHCenter
    }
    component Caption: Heading {
        width: 150
        height: 56
        size: Theme.tableSize
        color: Theme.inkSoft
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
        Item {
            x: rows.x
            y: 286
            width: rows.width
            Caption { x: 716; text: "جمع قبل" }
            Caption { x: 556; text: "جمع بعد" }
            Caption { anchors.horizontalCenter: parent.horizontalCenter; text: "خوانده" }
            Caption { x: 190; text: "جمع قبل" }
            Caption { x: 30; text: "جمع بعد" }
        }
        ListView {
            id: rows
            objectName: "roundScores"
            x: 32
            y: 350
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
                Total { x: 716; value: row.modelData.team0PastTotalScore; color: Theme.inkSoft }
                Total { x: 556; value: row.modelData.team0TotalScore }
                Total { x: 190; value: row.modelData.team1PastTotalScore; color: Theme.inkSoft }
                Total { x: 30; value: row.modelData.team1TotalScore }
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
