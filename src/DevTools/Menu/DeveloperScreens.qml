import QtQuick
import Velk.App
import Velk.DevTools
import Velk.Host

//! The developer menu and the screens that it leads to, over everything but the popups.
SceneObject {
    id: root

    readonly property var screen: menu.screens.find(screen => screen.file === menu.screen)

    anchors.fill: parent

    DeveloperMenu { id: menu }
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
                GridView {
                    visible: !menu.screen
                    anchors { fill: parent; topMargin: header.height; leftMargin: Theme.margin; rightMargin: Theme.margin - 16 }
                    // All at a glance
                    cellWidth: width / 2
                    cellHeight: Math.min(124, Math.floor(height / Math.ceil(menu.screens.length / 2)))
                    model: menu.screens
                    delegate: ListRow {
                        required property var modelData
                        objectName: modelData.title
                        width: GridView.view.cellWidth - 16
                        height: GridView.view.cellHeight - 12
                        name: modelData.title
                        picture: Picture { width: 56; height: 56; source: modelData.icon; tint: Theme.violet }
                        onClicked: menu.screen = modelData.file
                    }
                }
                Loader {
                    id: shown
                    anchors { fill: parent; topMargin: header.visible ? header.height : 0 }
                    source: menu.screen
                }
                Connections { // the way into the lobby or to a table leads out of here
                    target: shown.item
                    ignoreUnknownSignals: true
                    function onMovedOn() { menu.open = false }
                }
            }
        }
    }
}
