import QtQuick
import Velk.App
import Velk.Host
import Velk.Rooms

//! The lobby's panels for rooms and matches.
SceneObject {
    anchors.fill: parent

    LobbyPanel {
        view: Qt.resolvedUrl("QuickMatch/QuickMatch")
        panel: PanelQuickMatch { typePanel: PanelType.PanelQuickMatch130 }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("Configuration/RoomConfig")
        panel: RoomConfigPanel { typePanel: PanelType.PanelRoomConfig102 }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("Waiting/WaitingRoom")
        panel: PresentRoomPanel { typePanel: PanelType.PanelPresentRoom103 }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("Waiting/PresentList")
        panel: PresentListPanel { typePanel: PanelType.PanelPresentList104 }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("RoomList/GameChoice")
        panel: GameChoicePanel { typePanel: PanelType.GameChoice }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("RoomList/RoomList")
        panel: RoomPanel { typePanel: PanelType.PanelRoom100 }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("RunningGames/RunningGames")
        panel: RunningGamePanel { typePanel: PanelType.PanelRunningGame110 }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("RunningGames/EnterRunningGame")
        panel: PanelEnterRunningGame { typePanel: PanelType.PanelEnterRunningGame111 }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("Tutorial/Help")
        panel: HelpPanel { typePanel: PanelType.Help }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("Tutorial/Tutorial")
        panel: TutorialPanel { typePanel: PanelType.PanelTutorial80 }
    }
}
