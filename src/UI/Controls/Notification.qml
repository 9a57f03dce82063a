import QtQuick
import Velk.App

//! The look of news from outside the page: who, what, and a bar for how long it stays.
IvoryCard {
    id: notification

    required property string title
    required property string text
    property string portrait
    //! A user, whose portrait is shown then.
    property var from
    //! A one-colour picture on a coloured disc, in place of the portrait.
    property string icon
    property color iconColor: Theme.violet
    //! 1 when it came, 0 when it goes.
    property real remaining: 1

    signal clicked
    signal closed

    implicitWidth: parent ? parent.width - 2 * Theme.margin : 1016
    implicitHeight: 184

    Touch { onClicked: notification.clicked() }
    Avatar {
        id: face
        width: 120
        anchors { right: parent.right; rightMargin: 26; top: parent.top; topMargin: 24 }
        visible: !notification.icon
        source: notification.portrait
        Binding on user {
            when: notification.from !== undefined
            value: notification.from
            restoreMode: Binding.RestoreNone
        }
    }
    Surface {
        visible: notification.icon
        anchors.fill: face
        radius: width / 2
        color: notification.iconColor
        edge: 8
        edgeColor: Qt.darker(notification.iconColor, 1.35)
        Picture {
            anchors { centerIn: parent; verticalCenterOffset: -4 }
            width: 66
            height: 66
            source: notification.icon
            tint: "white"
        }
    }
    Surface {
        id: cross
        width: 72
        height: 72
        radius: 36
        anchors { left: parent.left; leftMargin: 36; verticalCenter: face.verticalCenter }
        color: Theme.inkWash
        Picture {
            anchors.centerIn: parent
            width: 44
            height: 44
            source: "ui/close"
            tint: Theme.inkSoft
        }
        Touch { onClicked: notification.closed() }
    }
    Label {
        id: who
        anchors { left: cross.right; right: face.left; leftMargin: 24; rightMargin: 24 }
        y: 48 - height / 2
        text: notification.title
        bold: true
    }
    Label {
        // Alone, it stands in the middle and may take two lines
        readonly property bool alone: !notification.title
        anchors { left: who.left; right: who.right }
        y: (alone ? 82 : 106) - height / 2
        text: notification.text
        size: alone ? Theme.bodySize : Theme.secondarySize
        color: alone ? Theme.ink : Theme.inkSoft
        maximumLineCount: alone ? 2 : 1
        wrapMode: alone ? Text.Wrap : Text.NoWrap
    }
    Rectangle {
        id: track
        x: 48
        y: 152
        width: parent.width - 96
        height: 10
        radius: 5
        color: Theme.inkWash
        Rectangle {
            radius: 5
            anchors.right: parent.right
            width: parent.width * notification.remaining
            height: parent.height
            color: Theme.turquoise
        }
    }
}
