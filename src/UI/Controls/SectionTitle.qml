import QtQuick
import Velk.App

//! What a section of a page is for, at the right, and its clock at the left.
Item {
    id: title

    required property string text
    property string time
    property string timeIcon: "ui/timer"

    width: parent.width
    height: 96

    Heading {
        anchors { left: chip.right; right: parent.right; leftMargin: 16; rightMargin: 8; verticalCenter: parent.verticalCenter }
        text: title.text
        size: 44
        color: Theme.ivory
    }
    Chip {
        id: chip
        visible: title.time
        width: visible ? implicitWidth : 0
        anchors { left: parent.left; verticalCenter: parent.verticalCenter }
        implicitHeight: 76
        icon: title.timeIcon
        text: title.time
        size: 36
        textColor: Theme.saffronLight
    }
}
