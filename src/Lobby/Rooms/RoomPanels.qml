import QtQuick
import Velk.App
import Velk.Host
import Velk.Rooms

//! The lobby's panels for rooms and matches.
SceneObject {
    id: rooms

    //! All of them, for the registry.
    readonly property var panels: [
        gameChoice.panel,
        roomList.panel,
        runningGames.panel,
        enterRunningGame.panel,
        tutorial.panel,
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
    LobbyPanel {
        id: gameChoice
        view: Qt.resolvedUrl("RoomList/GameChoice")
        panel: GameChoicePanel { typePanel: PanelType.GameChoice }
    }
    LobbyPanel {
        id: roomList
        view: Qt.resolvedUrl("RoomList/RoomList")
        panel: RoomPanel { typePanel: PanelType.PanelRoom100 }
    }
    LobbyPanel {
        id: runningGames
        view: Qt.resolvedUrl("RunningGames/RunningGames")
        panel: RunningGamePanel { typePanel: PanelType.PanelRunningGame110 }
    }
    LobbyPanel {
        id: enterRunningGame
        view: Qt.resolvedUrl("RunningGames/EnterRunningGame")
        panel: PanelEnterRunningGame { typePanel: PanelType.PanelEnterRunningGame111 }
    }
    LobbyPanel {
        id: tutorial
        view: Qt.resolvedUrl("Tutorial/Tutorial")
        panel: TutorialPanel { typePanel: PanelType.PanelTutorial80 }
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
