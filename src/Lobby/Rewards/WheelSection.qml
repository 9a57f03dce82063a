import QtQuick
import Velk.App
import Velk.Host
import Velk.Rewards

//! The wheel of fortune.
SceneObject {
    id: page

    anchors.fill: parent

    LuckySpinnerPanel {
        id: spinner
        wheel: turning
    }

    SectionTitle { id: title; text: "گردونه‌ی شانس"; time: spinner.timerText }
    Picture { anchors.centerIn: wheel; width: 1500; height: 1500; source: "parts/rays"; opacity: 0.5 }
    Item {
        id: wheel

        // Smaller where the screen is short, and in the middle where it is tall
        readonly property real highest: 130
        readonly property real room: spin.y - 128 - highest

        anchors.horizontalCenter: parent.horizontalCenter
        y: highest + (room - height * scale) / 2
        width: 1000
        height: 1030
        scale: Math.min(1, Math.min(page.width, room) / height)
        transformOrigin: Item.Top

        Item {
            id: turning
            objectName: "wheel"
            x: 60
            y: 60
            width: 880
            height: 880
            Picture { anchors.fill: parent; source: "rewards/wheel" }
            Repeater {
                model: spinner.elements
                delegate: Item {
                    id: slot

                    required property LuckySpinnerElemet modelData
                    required property int index

                    anchors.centerIn: parent
                    rotation: index * 45
                    Component.onCompleted: modelData.picture = prize

                    Picture {
                        id: prize
                        x: -68
                        y: -394
                        width: 136
                        height: 136
                        antialiasing: true
                        source: PrizeArt.icon(slot.modelData.mainUnit)
                    }
                    NumberLabel {
                        width: 200
                        x: -100
                        y: -258
                        height: 64
                        value: slot.modelData.text && Number(slot.modelData.text)
                        size: 52
                        color: slot.index % 2 ? Theme.ink : "white"
                        horizontalAlignment: Text.AlignHCenter
                        antialiasing: true
                    }
                }
            }
        }
        Picture { width: 1000; height: 1030; source: "rewards/wheel-frame" }
        Picture {
            objectName: "wheelHub"
            x: 500 - 130
            y: 500 - 191
            width: 260
            height: 329
            source: spinner.canSpin ? "rewards/wheel-pointer" : "rewards/wheel-pointer-off"
            Touch { onClicked: spinner.SpinButtonClick() }
        }
    }
    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        y: spin.y - 116
        layoutDirection: Qt.RightToLeft
        spacing: 16
        Picture { width: 100; height: 100; source: "currency/spinner-ticket" }
        NumberLabel { objectName: "spinnerTickets"; height: 100; value: spinner.valueText; size: 60; color: Theme.ivory }
    }
    Button {
        id: spin
        objectName: "spin"
        TutorialHighlightTarget.targetID: "luckyWheelButton"
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom }
        width: 720
        height: 172
        // Touched without a ticket it says when there will be one
        style: spinner.canSpin ? Theme.Green : Theme.Disabled
        text: "بچرخان"
        onClicked: spinner.SpinButtonClick()
    }
}
