import QtQuick
import Velk.App

//! The place on the table that waits for the user's card; a tap on it plays the lifted one.
Surface {
    id: place

    signal clicked

    width: 176
    height: 246
    radius: 18
    color: "#40000000"
    border: 5
    borderColor: Theme.saffronLight

    Picture {
        anchors.centerIn: parent
        width: 72
        height: 72
        rotation: 90
        source: "ui/back"
        tint: Theme.saffron
    }
    MouseArea {
        anchors.fill: parent
        onClicked: place.clicked()
    }
}
