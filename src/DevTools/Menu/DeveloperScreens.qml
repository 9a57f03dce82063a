import QtQuick
import Velk.App
import Velk.Host

//! The developer menu and the screens that it leads to, over everything but the popups.
SceneObject {
    id: root

    //! One line for each developer screen; its file lies below this folder's parent.
    //! Those that need the whole screen have no header: the back key leaves them.
    readonly property var screens: [
        { title: "Popup bench", detail: "dialogs, toasts, banners and their checks", icon: "ui/bell", file: "PopupBench/PopupBench.qml" },
        { title: "Currency flights", detail: "coins and gems on their way to a counter", icon: "ui/gift", file: "CurrencyFlights/CurrencyBench.qml" },
        { title: "Controls", detail: "everything that screens are made of", icon: "ui/menu", file: "Gallery/ControlsGallery.qml", isFull: true },
        { title: "Cards and bars", detail: "user cards, side menus, choice of a date", icon: "ui/profile", file: "Gallery/ShellGallery.qml", isFull: true },
        { title: "Sounds", detail: "each effect and each piece of music", icon: "ui/music", file: "Gallery/SoundBench.qml" },
        { title: "Tables", detail: "a game against bots at once; fixed dice", icon: "ui/play", file: "Tables/TableBench.qml" },
        { title: "Panels", detail: "shows any panel of the lobby", icon: "ui/home", file: "Aids/PanelList.qml" },
        { title: "Game choice", detail: "the catalogue's records in two lists", icon: "ui/play", file: "../Lobby/Menu/GameChoicePage.qml" },
        { title: "Game room", detail: "one game's own page", icon: "ui/friends", file: "../Lobby/Menu/GameRoomPage.qml" },
        { title: "Aids", detail: "log, game information, pictures of the screen", icon: "ui/bug", file: "Aids/AidsPage.qml" }
    ]
    readonly property var screen: screens.find(screen => screen.file === menu.screen)

    anchors.fill: parent
    z: 20000

    DeveloperMenu { id: menu }
    ScreenshotHandler {}
    FindMissingScripts {}

    ScreenCanvas {
        GameInformationLine { active: false }
        Loader {
            anchors.fill: parent
            active: menu.open
            sourceComponent: Item {
                Ground { anchors.fill: parent }
                TouchBlocker { anchors.fill: parent }
                Header {
                    id: header
                    visible: !root.screen?.isFull
                    title: root.screen?.title ?? "Developer menu"
                    onBack: menu.back()
                }
                ListView {
                    visible: !menu.screen
                    anchors { fill: parent; topMargin: header.height + 16; leftMargin: Theme.margin; rightMargin: Theme.margin }
                    spacing: 16
                    model: root.screens
                    delegate: ListRow {
                        required property var modelData
                        objectName: modelData.title
                        width: ListView.view.width
                        name: modelData.title
                        detail: modelData.detail
                        picture: Picture { width: 84; height: 84; source: modelData.icon; tint: Theme.violet }
                        onClicked: menu.screen = modelData.file
                    }
                }
                Loader {
                    anchors { fill: parent; topMargin: header.visible ? header.height : 0 }
                    source: menu.screen ? "../" + menu.screen : ""
                }
            }
        }
    }
}
