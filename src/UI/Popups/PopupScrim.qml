import QtQuick
import Velk.App
import Velk.Host

//! The darkened page behind a popup: keeps touches from it and hands taps to the popup.
Rectangle {
    required property PopupBase popup

    anchors.fill: parent
    color: Theme.scrim

    TouchBlocker { anchors.fill: parent }
    MouseArea {
        anchors.fill: parent
        onClicked: parent.popup.tapBackground()
    }
}
