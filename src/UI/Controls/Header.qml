import QtQuick
import Velk.App

//! The top of a page: back at the right, the title in the middle, and room for a button at the left.
Item {
    id: header

    property string title
    //! Icon at the left, for instance `ui/menu`; empty for none.
    property string leftIcon
    property string rightIcon: "ui/back"

    signal back
    signal leftClicked

    implicitHeight: 160
    anchors { left: parent ? parent.left : undefined; right: parent ? parent.right : undefined }

    Loader {
        active: header.rightIcon
        y: 32
        anchors { right: parent.right; rightMargin: Theme.margin }
        sourceComponent: IconButton {
            icon: header.rightIcon
            onClicked: header.back()
        }
    }
    Heading {
        y: 80 - height / 2
        anchors { left: parent.left; right: parent.right; leftMargin: 152; rightMargin: 152 }
        text: header.title
        size: Theme.pageTitleSize
        color: Theme.ivory
        horizontalAlignment: Text.AlignHCenter
    }
    Loader {
        active: header.leftIcon
        y: 32
        anchors { left: parent.left; leftMargin: Theme.margin }
        sourceComponent: IconButton {
            icon: header.leftIcon
            onClicked: header.leftClicked()
        }
    }
}
