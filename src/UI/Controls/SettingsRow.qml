import QtQuick
import Velk.App

//! One line of the settings: icon and name, and at its left whatever it sets.
Glass {
    id: row

    required property string icon
    required property string text
    default property alias content: tail.data

    signal clicked

    width: parent ? parent.width : 0
    implicitHeight: 144
    radius: Theme.rowRadius

    Touch { onClicked: row.clicked() }
    Picture {
        id: symbol
        width: 64
        height: 64
        anchors { right: parent.right; rightMargin: 36; verticalCenter: parent.verticalCenter }
        source: row.icon
        tint: Theme.saffronLight
    }
    Heading {
        anchors { right: symbol.left; rightMargin: 28; verticalCenter: parent.verticalCenter }
        text: row.text
        size: Theme.sectionSize
        color: Theme.ivory
    }
    Item {
        id: tail
        width: childrenRect.width
        height: childrenRect.height
        anchors { left: parent.left; leftMargin: 36; verticalCenter: parent.verticalCenter }
    }
}
