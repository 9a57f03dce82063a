import QtQuick
import Velk.App
import Velk.Host
import Velk.Menu

//! All catalogue records in two lists that fold: the online games and those against bots.
SceneObject {
    id: page

    //! Another page of the lobby is shown now.
    signal movedOn

    PanelGameChoice {
        id: choice
        onMovedOn: page.movedOn()
    }

    component Group: Column {
        id: group

        required property string title
        required property var games
        required property bool online
        required property bool isFolded

        width: parent.width
        spacing: 16

        SettingsRow {
            objectName: group.online ? "BtnOnline" : "BtnOffline"
            icon: group.online ? "ui/friends" : "ui/bot"
            text: group.title
            onClicked: choice.Collapse(group.online)
            Picture {
                width: 44
                height: 44
                source: "ui/forward"
                tint: Theme.lilac
                rotation: group.isFolded ? 0 : -90
                Behavior on rotation { NumberAnimation { duration: Theme.sheetTime } }
            }
        }
        Repeater {
            model: group.isFolded ? [] : group.games
            delegate: ListRow {
                id: row
                required property var modelData
                required property int index
                width: group.width
                opacity: modelData.locked ? 0.6 : 1
                name: modelData.name
                detail: [modelData.level ? "سطح " + modelData.level : "", modelData.played, modelData.won].filter(text => text).join("، ")
                picture: ServerPicture { width: 112; height: 112; path: row.modelData.icon }
                action: row.modelData.locked ? lock : match
                leadsTo: group.online && !modelData.locked ? "اتاق‌ها" : ""
                onClicked: choice.Click(group.online, index)

                Component {
                    id: lock
                    Picture { width: 60; height: 60; source: "ui/lock"; tint: Theme.inkSoft }
                }
                Component {
                    id: match
                    Button {
                        height: 108
                        text: "بازی سریع"
                        style: Theme.Ivory
                        size: Theme.buttonSizeSmall
                        onClicked: choice.QuickMatchButtonClick(group.online, row.index)
                    }
                }
            }
        }
    }

    Flickable {
        anchors.fill: parent
        clip: true
        contentHeight: lists.y + lists.height + 64
        Column {
            id: lists
            x: Theme.margin
            y: 32
            width: parent.width - 2 * Theme.margin
            spacing: 32
            Group { title: "بازی‌های آنلاین"; online: true; games: choice.onlineGames; isFolded: choice.isOnlineFolded }
            Group { title: "بازی با ربات"; online: false; games: choice.offlineGames; isFolded: choice.isOfflineFolded }
        }
    }
}
