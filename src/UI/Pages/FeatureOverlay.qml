import QtQuick
import Velk.App
import Velk.Host

//! A full page over the main menu that another feature fills, see Feature::menuTab. It is read when it is first opened,
//! and tells by a signal `closed` when it has gone.
SceneObject {
    id: overlay

    required property string place

    signal closed

    active: false
    anchors.fill: parent

    Loader {
        id: content

        readonly property bool wanted: overlay.activeInScene

        anchors.fill: parent
        onWantedChanged: if (wanted && !item) source = FeatureTabs.page(overlay.place)
    }
    Connections {
        target: content.item
        function onClosed() { overlay.closed() }
    }
}
