import QtQuick
import Velk.App
import Velk.Rooms

//! A seat round the chest: the player, or that somebody is searched for.
Item {
    id: place

    required property QuickMatchPresentItem seat
    //! The diameter of the portrait, whose middle is the item's.
    required property real size
    readonly property bool isLarge: size > 210

    Binding { target: place.seat; property: "avatar"; value: avatar }

    Avatar {
        id: avatar
        anchors.centerIn: parent
        width: place.size
        visible: place.seat.isTaken
        user: place.seat.user
        scale: place.seat.isTaken ? 1 : 0.6
        Behavior on scale { NumberAnimation { duration: Theme.popupTime; easing.type: Easing.OutBack } }
    }
    Rectangle {
        anchors.centerIn: parent
        width: place.size
        height: width
        radius: width / 2
        visible: !place.seat.isTaken
        color: Theme.well
        border { width: 5; color: Theme.glassBorder }
        Picture {
            anchors.centerIn: parent
            width: place.size * 0.42
            height: width
            source: "ui/profile"
            tint: Theme.lilac
            opacity: 0.7
        }
        TurnRing {
            anchors.centerIn: parent
            width: parent.width + 10
            height: width
            remaining: 0.24
            RotationAnimation on rotation { from: 0; to: 360; duration: 1600; loops: Animation.Infinite; running: !place.seat.isTaken && place.visible }
        }
    }
    Label {
        anchors { horizontalCenter: parent.horizontalCenter; top: avatar.bottom; topMargin: 14 }
        width: place.size * 1.5
        text: place.seat.isTaken || !place.isLarge ? place.seat.name : "در جستجوی حریف…"
        size: !place.seat.isTaken ? Theme.secondarySize : place.isLarge ? Theme.nameSize : Theme.captionSize
        bold: place.seat.isTaken
        color: place.seat.isTaken ? Theme.ivory : Theme.lilac
        horizontalAlignment: Text.AlignHCenter
    }
}
