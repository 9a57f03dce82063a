import QtQuick
import Velk.Host

//! The place of one of the hub's sections: its page is read when it is first shown, and is active only while it is.
SceneObject {
    id: place

    //! A file of this folder, or what another feature put there.
    required property url source
    //! How much waits there, as far as the page tells in `waiting`.
    readonly property int waiting: page.item?.waiting ?? 0

    active: false
    anchors.fill: parent
    onActiveInSceneChanged: if (activeInScene) entrance.restart()

    Loader {
        id: page
        readonly property bool wanted: place.activeInScene
        anchors.fill: parent
        onWantedChanged: if (wanted && !item) source = place.source
    }
    NumberAnimation { id: entrance; target: page; property: "opacity"; from: 0; to: 1; duration: 250 }
}
