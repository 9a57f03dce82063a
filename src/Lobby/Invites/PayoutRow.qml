import QtQuick
import Velk.App

//! What one invited player earned.
IvoryCard {
    id: row

    required property var modelData
    readonly property bool open: modelData.isClaimable

    height: 184
    radius: Theme.rowRadius
    edge: 10
    elevation: 1

    Avatar {
        id: face
        anchors { right: parent.right; rightMargin: 26; verticalCenter: parent.verticalCenter; verticalCenterOffset: -5 }
        width: 124
        user: row.modelData.user
        buttonAction: ProfileImage.ShowMiniProfile
    }
    Label {
        id: who
        anchors { right: face.left; rightMargin: 24 }
        width: Math.min(implicitWidth, face.x - 300)
        y: 12
        text: row.modelData.name
        size: 38
        bold: true
    }
    Label {
        anchors { right: who.left; rightMargin: 16; left: sum.right; leftMargin: 16; verticalCenter: who.verticalCenter }
        text: row.modelData.username
        size: 28
        color: Theme.inkSoft
    }
    Chip { id: level; visible: text; anchors { right: face.left; rightMargin: 20 } y: 84; onIvory: true; text: row.modelData.level; implicitHeight: 56 }
    Label {
        anchors { right: level.left; rightMargin: 18; left: sum.right; leftMargin: 8; verticalCenter: level.verticalCenter }
        text: row.modelData.date
        size: 26
        color: Theme.inkSoft
    }
    NumberLabel {
        id: sum
        anchors { left: parent.left; leftMargin: 34 }
        y: 14
        width: 176
        value: row.modelData.reward
        size: 44
        color: row.open ? "#9A5F06" : Theme.inkSoft
        horizontalAlignment: Text.AlignHCenter
    }
    Surface {
        anchors.horizontalCenter: sum.horizontalCenter
        y: 88
        width: 176
        height: 54
        radius: 27
        color: row.open ? Theme.success : Theme.inkWash
        Label { anchors.centerIn: parent; text: row.open ? "آماده" : "دریافت شد"; size: 26; bold: true; color: row.open ? "white" : Theme.inkSoft }
    }
}
