import QtQuick
import Velk.App
import Velk.Host
import Velk.Rooms

//! The lobby's panels for rooms and matches.
SceneObject {
    id: rooms

    //! All of them, for the registry.
    readonly property var panels: [
        quickMatch.panel,
        roomConfig.panel,
        waitingRoom.panel,
        presentList.panel,
    ]

    anchors.fill: parent

    LobbyPanel {
        id: quickMatch
        view: Qt.resolvedUrl("QuickMatch/QuickMatch")
        panel: PanelQuickMatch { typePanel: PanelType.PanelQuickMatch130 }
    }
    LobbyPanel {
        id: roomConfig
        view: Qt.resolvedUrl("Configuration/RoomConfig")
        panel: RoomConfigPanel { typePanel: PanelType.PanelRoomConfig102 }
    }
    LobbyPanel {
        id: waitingRoom
        view: Qt.resolvedUrl("Waiting/WaitingRoom")
        panel: PresentRoomPanel { typePanel: PanelType.PanelPresentRoom103 }
    }
    LobbyPanel {
        id: presentList
        view: Qt.resolvedUrl("Waiting/PresentList")
        panel: PresentListPanel { typePanel: PanelType.PanelPresentList104 }
    }

    SceneObject {
        objectName: "GameResult"
        anchors.fill: parent
        z: 100 // above all panels

        GameResultPopup { id: result }
        Loader {
            anchors.fill: parent
            active: result.isOpen
            sourceComponent: GameResultView { popup: result }
        }
    }
}
