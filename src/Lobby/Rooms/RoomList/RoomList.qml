import QtQuick
import Velk.App
import Velk.Rooms

//! The open rooms of a game, with the ways to another room, a quick match or a running game.
Item {
    id: page

    required property RoomPanel panel

    Ground { anchors.fill: parent }
    Header {
        id: header
        title: "اتاق‌های بازی"
        onBack: page.panel.BackButtonClick()
    }
    IvoryCard {
        id: game
        anchors { left: parent.left; right: parent.right; top: header.bottom; leftMargin: Theme.margin; rightMargin: Theme.margin }
        height: 220
        patterned: true

        ServerPicture {
            id: icon
            width: 196
            height: 196
            anchors { right: parent.right; rightMargin: 14 }
            y: 6
            source: "ui/play"
            path: page.panel.gameIcon
        }
        Heading {
            anchors { right: icon.left; rightMargin: 28; left: watch.right; leftMargin: 20 }
            y: 32
            text: page.panel.gameName
            fontSizeMode: Text.HorizontalFit
            minimumPixelSize: Theme.secondarySize
        }
        NumberLabel {
            anchors { right: icon.left; rightMargin: 28; left: watch.right; leftMargin: 20 }
            y: 118
            value: page.panel.rooms.count ? page.panel.rooms.count + " اتاق باز" : page.panel.isLoaded ? "اتاقی باز نیست" : ""
            bold: false
            size: Theme.secondarySize
            fontSizeMode: Text.HorizontalFit
            minimumPixelSize: Theme.smallestSize
            color: Theme.inkSoft
        }
        Button {
            id: watch
            objectName: "runningGames"
            x: 32
            anchors { verticalCenter: parent.verticalCenter; verticalCenterOffset: -5 }
            height: 116
            size: Theme.buttonSizeSmall
            text: "تماشای بازی‌ها"
            icon: "ui/watch"
            style: Theme.Blue
            onClicked: page.panel.ShowPanelRunningGame()
        }
    }
    RoomCards {
        anchors { left: parent.left; right: parent.right; top: game.bottom; bottom: ways.top; leftMargin: Theme.margin; rightMargin: Theme.margin; topMargin: Theme.gutter }
        rooms: page.panel.rooms
        isLoaded: page.panel.isLoaded
        isOnline: page.panel.isOnline
        emptyIcon: "ui/friends"
        emptyTitle: "اینجا خلوت است"
        emptyText: "اولین اتاق را تو بساز، یا با بازی سریع حریف پیدا کن."
    }
    Item {
        id: ways
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: Theme.margin; bottomMargin: 48 }
        height: 164

        Button {
            objectName: "createRoom"
            anchors { right: parent.right; left: quick.right; leftMargin: Theme.gutter }
            height: parent.height
            size: Theme.buttonSize
            text: "ساخت اتاق"
            icon: "ui/plus"
            style: Theme.Green
            onClicked: page.panel.ShowPanelCreateRoom()
        }
        Button {
            id: quick
            objectName: "quickMatch"
            width: (parent.width - Theme.gutter) * 0.44
            height: parent.height
            size: Theme.buttonSize
            text: "بازی سریع"
            style: Theme.Purple
            onClicked: page.panel.QuickMatchButtonClick()
        }
    }
    ChestSheet { panel: page.panel.chestChoicePanel }
}
