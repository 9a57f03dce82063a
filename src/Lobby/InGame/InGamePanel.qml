import QtQuick
import Velk.App
import Velk.Host
import Velk.Voice

//! What every table has beside its game: the menu with the way out, chat and stickers. It covers the scene.
SceneObject {
    id: panel

    //! The table is played online: people can talk.
    property bool isOnline: false
    //! The user plays and the table is ready: the chat buttons are there.
    property bool canTalk: false

    objectName: "InGamePanel"
    anchors.fill: parent

    MenuInGamePanel { id: menu }
    VelkPanelInGamesNetwork { enabled: panel.isOnline }
    ChatScene { id: rows }
    GamesChatManager {
        id: chat
        chat: rows
        notices: notices
    }
    GamesChatNotification { id: notices }
    GamesChatReport { id: report }
    StickerSystem { id: stickers }
    StickerManager { system: stickers }

    IconButton {
        objectName: "menuButton"
        anchors { right: parent.right; rightMargin: Theme.margin }
        y: 24
        icon: "ui/menu"
        description: "منو"
        onClicked: menu.OpenMenuPanelButtonClick()
    }
    Row {
        visible: panel.canTalk && panel.isOnline
        x: Theme.margin
        y: 24
        spacing: 16
        IconButton {
            objectName: "chatButton"
            icon: "ui/chat"
            description: "گفتگو"
            count: chat.unread
            onClicked: chat.open = true
        }
        IconButton {
            objectName: "stickerButton"
            icon: "ui/sticker"
            description: "استیکر"
            onClicked: stickers.OpenStickerPanelButtonClick()
        }
        VoiceButton {}
    }
    Column {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 280
        spacing: 12
        Repeater {
            model: notices.notices
            Surface {
                id: notice
                required property var modelData
                required property int index
                readonly property bool isNewest: index === notices.notices.length - 1
                width: 760
                height: 136
                radius: Theme.rowRadius
                color: isNewest ? Theme.night600 : Theme.night700
                edge: 8
                edgeColor: Theme.night900
                elevation: 2
                UserFace {
                    id: face
                    width: 80
                    anchors { right: parent.right; rightMargin: 20; verticalCenter: parent.verticalCenter; verticalCenterOffset: -4 }
                    user: notice.modelData.user
                }
                Label {
                    anchors { left: parent.left; right: face.left; margins: 20 }
                    y: 10
                    text: notice.modelData.name
                    size: Theme.captionSize
                    bold: true
                    color: Theme.lilac
                }
                Label {
                    anchors { left: parent.left; right: face.left; margins: 20 }
                    y: 56
                    text: notice.modelData.body
                    size: Theme.secondarySize
                    color: Theme.ivory
                }
            }
        }
    }
    ChatSheet {
        manager: chat
        chat: rows
        report: report
    }
    StickerSheet { system: stickers }
    GameMenu { menu: menu }
}
