import QtQuick
import Velk.App
import Velk.Rooms

//! A running game and its players, with the question whether to watch.
Item {
    id: page

    required property PanelEnterRunningGame panel

    component Fact: Item {
        id: fact

        required property string icon
        required property string name
        required property var value

        width: parent.width / 3
        height: 172

        Picture {
            anchors.horizontalCenter: parent.horizontalCenter
            width: 56
            height: 56
            source: fact.icon
            tint: Theme.violet
        }
        NumberLabel {
            width: parent.width
            y: 56
            value: fact.value
            size: Theme.titleSize
            horizontalAlignment: Text.AlignHCenter
        }
        Label {
            width: parent.width
            y: 126
            text: fact.name
            size: Theme.captionSize
            color: Theme.inkSoft
            horizontalAlignment: Text.AlignHCenter
        }
    }

    Scrim { onClicked: page.panel.RunningGameEnterCloseButton() }
    DialogFrame {
        anchors.centerIn: parent
        title: "تماشای بازی"
        buttons: [{ text: "تماشا می‌کنم", style: Theme.Green, icon: "ui/watch" }, { text: "بستن", style: Theme.Purple }]
        onChosen: index => index === 0 ? page.panel.RunningGameEnterConfirmButtonClick() : page.panel.RunningGameEnterCloseButton()

        Item { width: 1; height: 8 }
        Row {
            width: parent.width
            layoutDirection: Qt.RightToLeft
            Fact { icon: "ui/timer"; name: "از شروع"; value: page.panel.gameStartTimeNumberText || "–" }
            Fact { icon: "ui/friends"; name: "تماشاگر"; value: page.panel.viewerCount }
            Fact { icon: "ui/trophy"; name: "سطح اتاق"; value: page.panel.gameLevelNumberText || "–" }
        }
        Grid {
            id: players
            anchors.horizontalCenter: parent.horizontalCenter
            columns: 4
            layoutDirection: Qt.RightToLeft
            rowSpacing: 20
            Repeater {
                id: faces
                model: page.panel.players
                delegate: Column {
                    required property var player
                    required property string playerName

                    width: Math.min(288, 768 / Math.min(faces.count, players.columns)) // few names get more room
                    spacing: 6
                    Avatar {
                        anchors.horizontalCenter: parent.horizontalCenter
                        width: 132
                        user: parent.player
                    }
                    Label {
                        width: parent.width - 12
                        anchors.horizontalCenter: parent.horizontalCenter
                        text: parent.playerName
                        size: Theme.secondarySize
                        bold: true
                        horizontalAlignment: Text.AlignHCenter
                    }
                }
            }
        }
    }
}
