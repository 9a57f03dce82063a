import QtQuick
import Velk.App
import Velk.Host

//! One of the lobby's panels: its logic from the start, and its view from the first time it is shown. That keeps the
//! start quick. The view is a file with a `panel` property, named without ".qml":
//!     view: Qt.resolvedUrl("Settings")
SceneObject {
    id: lobbyPanel

    required property PanelBase panel
    required property url view
    //! Makes the view ahead of time, and draws its pictures.
    property bool prepared: false

    active: false
    anchors.fill: parent
    objectName: view.toString().split("/").pop()

    Loader {
        readonly property bool wanted: lobbyPanel.prepared || lobbyPanel.activeInScene

        anchors.fill: parent
        onWantedChanged: if (wanted && !item) setSource(lobbyPanel.view + ".qml", { panel: lobbyPanel.panel })
        onLoaded: if (!lobbyPanel.activeInScene) PicturesAhead.draw(item)
    }
}
