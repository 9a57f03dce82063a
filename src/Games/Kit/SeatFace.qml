import QtQuick
import Velk.App

//! A player's face at a table, with the time that is left for the turn.
ProfileImage {
    id: face

    //! Share of the turn's time; below 0 there is no clock.
    property real time: -1

    implicitWidth: 112
    height: width

    Loader {
        active: face.time >= 0
        anchors.centerIn: parent
        sourceComponent: TurnRing {
            width: face.width + 28
            height: width
            remaining: face.time
        }
    }
    Touch {
        enabled: face.buttonAction !== ProfileImage.None
        onClicked: face.profileImageButtonClick()
    }
}
