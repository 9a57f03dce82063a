import QtQuick
import Velk.App
import Velk.DevTools
import Velk.Host

//! The older pages, which the older bars lead to. That of people is among the older profile pages.
SceneObject {
    anchors.fill: parent

    LobbyPanel {
        view: Qt.resolvedUrl("OlderHome")
        panel: PanelHome { typePanel: PanelType.BasePanel }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("OlderStore")
        panel: PanelStore { typePanel: PanelType.Store }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("OlderChatRoom")
        panel: PanelChatRoom { typePanel: PanelType.ChatRoom }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("OlderAchievements")
        panel: PanelAchivement {}
    }
    LobbyPanel {
        view: Qt.resolvedUrl("OlderCamera")
        panel: PanelCamera { typePanel: PanelType.Panel_GetCameraImage }
    }
}
