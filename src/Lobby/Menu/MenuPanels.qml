import QtQuick
import Velk.App
import Velk.Host
import Velk.Menu

//! The main menu and what opens above it.
SceneObject {
    anchors.fill: parent

    LobbyPanel {
        view: Qt.resolvedUrl("MainMenu")
        panel: MainMenuPanel { id: menu; typePanel: PanelType.PanelMainMenu20 }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("GameInfo")
        prepared: menu.hasSettled
        panel: PanelGameInfo { typePanel: PanelType.PanelGameInfo21 }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("RateUs")
        panel: RateUsPopup { typePanel: PanelType.PopupRateUs23 }
    }
}
