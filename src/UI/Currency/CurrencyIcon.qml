import QtQuick
import Velk.App
import Velk.Host

//! One flying coin, gem or ticket.
SceneObject {
    id: icon

    required property string source

    width: 110
    height: 110
    Picture {
        anchors.fill: parent
        source: icon.source
    }
}
