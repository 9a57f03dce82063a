import QtQuick
import Velk.App
import Velk.Host

//! The name of the game that is being entered; takes no room while there is none.
SceneObject {
    height: title.gameName ? 112 : 0

    PanelTopGame { id: title }
    Glass {
        visible: title.gameName
        width: parent.width
        height: 96
        Heading {
            anchors.fill: parent
            text: title.gameName
            size: Theme.sectionSize
            color: Theme.saffronLight
            horizontalAlignment: Text.AlignHCenter
        }
    }
}
