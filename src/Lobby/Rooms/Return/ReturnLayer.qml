import QtQuick
import Velk.Host
import Velk.Rooms

//! Offers the way back to a match that is still going on.
SceneObject {
    objectName: "ReturnToMatch"
    anchors.fill: parent

    ReturnToMatch { id: match }
    Loader {
        anchors.fill: parent
        active: match.isOpen
        sourceComponent: ReturnView { offer: match }
    }
}
