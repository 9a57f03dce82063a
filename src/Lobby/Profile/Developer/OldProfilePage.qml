import QtQuick
import Velk.App
import Velk.Host
import Velk.Profile

//! The older profile page: portrait, facts, and a row for each game.
Item {
    id: page

    required property PanelViewProfile panel
    readonly property UserInfo card: panel.card

    Ground { anchors.fill: parent }
    MouseArea { anchors.fill: parent }
    Header {
        title: "پروفایل"
        leftIcon: page.panel.isOwn ? "ui/menu" : ""
        onBack: page.panel.BackButtonClick()
        onLeftClicked: side.menu.ShowMenu()
    }
    Column {
        id: who
        x: Theme.margin
        y: 170
        width: parent.width - 2 * Theme.margin
        spacing: 12
        Avatar { width: 250; anchors.horizontalCenter: parent.horizontalCenter; user: page.panel.user }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            layoutDirection: Qt.RightToLeft
            spacing: 20
            Label { text: page.card.name; size: Theme.titleSize; bold: true; color: Theme.ivory }
            Surface { width: 28; height: 28; radius: 14; color: page.card.status.color; border: 3; borderColor: Theme.ivory; anchors.verticalCenter: parent.verticalCenter }
        }
        Label {
            width: parent.width
            text: page.card.userName ? "\u200E@" + page.card.userName : ""
            size: Theme.secondarySize
            color: Theme.lilac
            horizontalAlignment: Text.AlignHCenter
        }
        Label {
            visible: text
            width: parent.width
            text: page.card.description
            color: Theme.ivory
            wrapMode: Text.Wrap
            maximumLineCount: 3
            horizontalAlignment: Text.AlignHCenter
        }
        ScoreTabel {
            anchors.horizontalCenter: parent.horizontalCenter
            txtCoin: page.card.coin.text
            txtGem: page.card.gem.text
            txtLevel: page.card.star.text
            txtAge: page.card.age.text
        }
        IconButton {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: page.panel.achievements.active
            icon: "ui/trophy"
            onClicked: page.panel.achievements.click()
        }
        Row {
            visible: !page.panel.isOwn
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: 24
            Picture { width: 64; height: 64; source: page.panel.muted ? "ui/mute" : "ui/sound-on"; tint: Theme.lilac }
            Picture { width: 64; height: 64; source: page.panel.favourite ? "ui/favourite" : "ui/favourite-off"; tint: Theme.saffron }
        }
        FriendRequestButtons {
            visible: !page.panel.isOwn
            width: parent.width
            request: page.panel.request
        }
    }
    ListView {
        anchors { left: parent.left; right: parent.right; top: who.bottom; bottom: parent.bottom; margins: Theme.margin }
        clip: true
        spacing: 16
        model: page.panel.games
        delegate: ListRow {
            id: row
            required property var modelData
            width: ListView.view.width
            height: 172
            name: modelData.name
            detail: modelData.won + "   " + modelData.played
            picture: ServerPicture { width: 120; height: 120; radius: 26; source: "ui/play"; path: row.modelData.icon }
            action: Column {
                width: 150
                spacing: 4
                NumberLabel { width: parent.width; value: row.modelData.level; size: Theme.sectionSize; horizontalAlignment: Text.AlignHCenter }
                ProgressBar { width: parent.width; height: 24; border: 0; color: Theme.ivoryShade; value: 0 }
            }
        }
    }
    SideProfileView {
        id: side
        z: 1
        Component.onCompleted: page.panel.sideMenu = side
    }
}
