import QtQuick
import Velk.App
import Velk.Kit

//! The menu of a table.
Item {
    id: page

    required property MenuInGamePanel menu

    anchors.fill: parent
    visible: menu.open
    onVisibleChanged: if (visible) pop.restart()

    Rectangle {
        anchors.fill: parent
        color: Theme.scrim
    }
    MouseArea {
        anchors.fill: parent
        onClicked: page.menu.CloseMenuPanelButtonClick()
    }
    IvoryCard {
        anchors.centerIn: parent
        width: Math.min(820, parent.width - 2 * Theme.margin)
        height: column.y + column.height + 72
        patterned: true

        NumberAnimation on scale {
            id: pop
            from: 0.85
            to: 1
            duration: Theme.popupTime
            easing.type: Easing.OutBack
        }
        MouseArea { anchors.fill: parent }
        TableButton {
            x: 36
            y: -36
            icon: "ui/close"
            style: Theme.Red
            onClicked: page.menu.CloseMenuPanelButtonClick()
        }
        Column {
            id: column
            x: 56
            y: 104 // below the close button
            width: parent.width - 112
            spacing: 28

            MenuSwitch {
                text: "موسیقی"
                icon: page.menu.musicOn ? "ui/music" : "ui/music-off"
                checked: page.menu.musicOn
                onToggled: page.menu.musicOn ? page.menu.MusicOffButtonClick() : page.menu.MusicOnButtonClick()
            }
            MenuSwitch {
                text: "صداها"
                icon: page.menu.soundOn ? "ui/sound-on" : "ui/sound-off"
                checked: page.menu.soundOn
                onToggled: page.menu.soundOn ? page.menu.SoundOffButtonClick() : page.menu.SoundOnButtonClick()
            }
            Button {
                visible: page.menu.canReport
                width: parent.width
                height: 128
                style: Theme.Purple
                text: "گزارش مشکل"
                icon: "ui/bug"
                onClicked: page.menu.ReportBugButtonClick()
            }
            Button {
                objectName: "exitButton"
                width: parent.width
                height: 128
                style: Theme.Red
                text: "خروج از بازی"
                icon: "ui/exit"
                onClicked: page.menu.ExitButtonClick()
            }
            NumberLabel {
                width: parent.width
                value: page.menu.version
                bold: false
                size: Theme.tableSize
                color: Theme.inkSoft
                horizontalAlignment: Text.AlignHCenter
            }
        }
    }
}
