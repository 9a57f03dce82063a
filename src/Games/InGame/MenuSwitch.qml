import QtQuick
import Velk.App

//! A line of the menu with a switch. `checked` follows what it is bound to, not the finger.
Item {
    id: line

    required property string text
    required property string icon
    required property bool checked

    signal toggled

    width: parent.width
    height: 96

    Picture {
        id: symbol
        width: 64
        height: 64
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        source: line.icon
        tint: Theme.ink
    }
    Heading {
        anchors { right: symbol.left; rightMargin: 24; verticalCenter: parent.verticalCenter }
        text: line.text
        size: Theme.sectionSize
    }
    Switch {
        id: control
        anchors.verticalCenter: parent.verticalCenter
        Binding on checked { value: line.checked }
    }
    Touch { onClicked: line.toggled() }
}
