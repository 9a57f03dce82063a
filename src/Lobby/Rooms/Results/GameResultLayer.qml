import QtQuick
import Velk.Host
import Velk.Rooms

//! Shows the results of a game that has just been left.
SceneObject {
    objectName: "GameResult"
    anchors.fill: parent

    GameResultPopup { id: result }
    Loader {
        anchors.fill: parent
        active: result.isOpen
        sourceComponent: GameResultView { popup: result }
    }
}
