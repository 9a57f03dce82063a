import QtQuick
import Velk.App
import Velk.Host

//! The lobby's panels for rooms and matches.
SceneObject {
    id: rooms

    //! All of them, for the registry.
    readonly property var panels: []

    anchors.fill: parent
}
