import QtQuick
import Velk.App

//! Why a list has no rows, in their place.
Column {
    id: note

    property string icon
    //! Nothing is shown without.
    property string text

    visible: text
    anchors.centerIn: parent
    width: Math.min(820, parent.width - 128)
    spacing: 32

    Picture {
        anchors.horizontalCenter: parent.horizontalCenter
        width: 220
        height: 220
        source: note.icon
        tint: Theme.lilac
        opacity: 0.4
    }
    Label {
        width: parent.width
        text: note.text
        color: Theme.lilac
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
    }
}
