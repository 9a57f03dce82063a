import QtQuick
import Velk.App

//! The user's picture, the wallet and the way to the side menu.
Item {
    id: header

    required property MainMenuPanel panel

    implicitHeight: 172

    Avatar {
        id: portrait
        objectName: "profile"
        width: 136
        anchors { right: parent.right; rightMargin: Theme.margin }
        y: 18
        user: header.panel.user
        level: header.panel.level
        backdrop: Theme.night800
        Touch { onClicked: header.panel.MenuItemProfileButtonClick() }
    }
    Row {
        id: wallet

        readonly property real room: portrait.x - menuButton.x - menuButton.width

        anchors { right: portrait.left; rightMargin: 38 }
        y: 48
        layoutDirection: Qt.RightToLeft
        spacing: Math.max(16, Math.min(36, room - 700))

        CurrencyPill { objectName: "coins"; icon: "currency/coin"; amount: header.panel.coins; canAdd: false }
        CurrencyPill { objectName: "gems"; icon: "currency/gem"; amount: header.panel.gems; canAdd: false }
        CurrencyPill { objectName: "tickets"; icon: "currency/ticket"; amount: header.panel.tickets; canAdd: false }
    }
    OnlineIndicator {
        anchors { left: menuButton.right; leftMargin: 12; verticalCenter: menuButton.verticalCenter }
    }
    IconButton {
        id: menuButton
        objectName: "menuButton"
        x: Theme.margin
        y: 36
        icon: "ui/menu"
        description: "منو"
        onClicked: header.panel.MenuButtonClick()
    }
}
