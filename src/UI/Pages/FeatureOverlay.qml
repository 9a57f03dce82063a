import QtQuick
import Velk.App
import Velk.Host

//! A full page over the main menu that another feature fills, see Feature::menuTab; until one does, what it will be.
//! It is read when it is first opened. Such a page tells by a signal `closed` when it has gone.
SceneObject {
    id: overlay

    required property string place
    required property string icon
    required property string title

    signal closed

    active: false
    anchors.fill: parent

    Component {
        id: coming
        OverlayPage {
            title: overlay.title
            ComingSoon { anchors.fill: parent; icon: overlay.icon; title: overlay.title }
        }
    }
    Loader {
        id: content

        readonly property bool wanted: overlay.activeInScene

        anchors.fill: parent
        onWantedChanged: {
            if (!wanted || item) return;
            const page = FeatureTabs.page(overlay.place);
            if (page.toString()) source = page;
            else sourceComponent = coming;
        }
    }
    Connections {
        target: content.item
        function onClosed() { overlay.closed() }
    }
}
