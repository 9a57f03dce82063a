import QtQuick
import Velk.Host
import Velk.Rooms

//! Offers the way back to a match that is still going on.
SceneObject {
    objectName: "ReturnToMatch"
    anchors.fill: parent

    ReturnToMatch { id: offer }
    Loader {
        anchors.fill: parent
        active: offer.isOpen
        sourceComponent: ReturnView { offer: offer }
    }
}
