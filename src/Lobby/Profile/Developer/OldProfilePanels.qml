import QtQuick
import Velk.App
import Velk.Host
import Velk.Profile

//! The older profile pages, which the older side menus lead to.
SceneObject {
    anchors.fill: parent

    LobbyPanel {
        view: Qt.resolvedUrl("OldProfilePage")
        panel: PanelViewProfile {
            typePanel: PanelType.PanelViewProfile
            request: request
        }

        PanelRequestToFriend { id: request }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("OldEditPage")
        panel: PanelEditProfile { typePanel: PanelType.PanelEditProfile }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("OldPeoplePage")
        panel: PanelPeopel {}
    }
}
