import QtQuick
import Velk.App
import Velk.Host
import Velk.RewardWallet
import Velk.Menu

//! The user's picture with the mark of the connection, the wallet and the way to the side menu.
Item {
    id: header

    required property MainMenuPanel panel
    //! Everything moves closer together.
    readonly property bool isNarrow: width <= 1040

    component Purse: WalletPill {
        Touch { onClicked: header.panel.OpenShopTab() }
    }

    implicitHeight: 172

    Binding { target: header.panel; property: "coinCounter"; value: coins.counter }
    Binding { target: header.panel; property: "gemCounter"; value: gems.counter }
    Binding { target: header.panel; property: "ticketCounter"; value: tickets.counter }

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

        TutorialHighlightTarget.targetID: "wallet"

        readonly property real room: portrait.x - menuButton.x - menuButton.width

        // The rich see their wealth smaller
        scale: Math.min(1, (x + width - menuButton.x - menuButton.width - 16) / width)
        transformOrigin: Item.Right
        anchors { right: portrait.left; rightMargin: header.isNarrow ? 24 : 38 }
        y: 48
        layoutDirection: Qt.RightToLeft
        spacing: Math.max(16, Math.min(36, room - 700))

        Purse { id: coins; objectName: "coins"; icon: "currency/coin"; mainUnit: 1; canAdd: true }
        Purse { id: gems; objectName: "gems"; icon: "currency/gem"; mainUnit: 2; canAdd: true }
        Purse { id: tickets; objectName: "tickets"; icon: "currency/ticket"; mainUnit: 3 }
    }
    OnlineIndicator {
        anchors { left: portrait.left; leftMargin: -30; bottom: portrait.bottom; bottomMargin: -14 }
    }
    IconButton {
        id: menuButton
        objectName: "menuButton"
        x: Theme.margin
        y: 36
        icon: "ui/menu"
        description: "منو"
        onClicked: header.panel.MenuButtonClick()
        Loader {
            active: header.panel.hasUnreadMessages
            x: -12
            y: -12
            sourceComponent: RedDot { objectName: "inboxDot" }
        }
    }
}
