import QtQuick
import Velk.App
import Velk.Host

//! The developer menu and the screens that it leads to, over everything but the popups.
SceneObject {
    id: root

    //! One line for each developer screen; its file lies below this folder's parent.
    readonly property var screens: [
        { title: "Popup bench", file: "PopupBench/PopupBench.qml" },
        { title: "Controls", file: "Gallery/ControlsGallery.qml" }
    ]

    anchors.fill: parent
    z: 20000

    DeveloperMenu { id: menu }

    ScreenCanvas {
        Loader {
            anchors.fill: parent
            active: menu.open
            sourceComponent: Item {
                Ground { anchors.fill: parent }
                TouchBlocker { anchors.fill: parent }
                Header {
                    id: header
                    title: root.screens.find(screen => screen.file === menu.screen)?.title ?? "Developer menu"
                    onBack: menu.back()
                }
                Column {
                    visible: !menu.screen
                    anchors { top: header.bottom; topMargin: 48; horizontalCenter: parent.horizontalCenter }
                    width: parent.width - 2 * Theme.margin
                    spacing: Theme.gutter
                    Repeater {
                        model: root.screens
                        delegate: Button {
                            required property var modelData
                            objectName: modelData.file
                            width: parent.width
                            text: modelData.title
                            onClicked: menu.screen = modelData.file
                        }
                    }
                }
                Loader {
                    anchors { fill: parent; topMargin: header.height }
                    source: menu.screen ? "../" + menu.screen : ""
                }
            }
        }
    }
}
