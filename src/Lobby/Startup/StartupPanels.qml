import QtQuick
import Velk.App
import Velk.Host
import Velk.Startup

//! The first page.
SceneObject {
    anchors.fill: parent

    LobbyPanel {
        view: Qt.resolvedUrl("StartupPage")
        panel: PanelFirstLoadingLoadGameData { typePanel: PanelType.PanelFirstLoading10 }
    }
}
