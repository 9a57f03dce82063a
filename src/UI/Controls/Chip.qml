import QtQuick
import Velk.App

//! A short fact, such as the time of a turn: icon at the right, words at its left.
Surface {
    id: chip

    property string text
    property string icon
    //! Stands on a card, not on the night ground.
    property bool onIvory: false
    property color textColor: onIvory ? Theme.ink : Theme.ivory
    property int size: Theme.captionSize
    //! Longer words are cut.
    property real maximumWidth: Infinity

    implicitWidth: facts.width + 44
    implicitHeight: 64
    radius: height / 2
    color: onIvory ? Theme.inkWash : Theme.well
    border: onIvory ? 0 : 3
    borderColor: Theme.glassBorder

    Row {
        id: facts
        anchors.centerIn: parent
        layoutDirection: Qt.RightToLeft
        spacing: 12
        Picture {
            visible: chip.icon
            width: 34
            height: 34
            anchors.verticalCenter: parent.verticalCenter
            source: chip.icon
            tint: chip.textColor
        }
        NumberLabel {
            visible: chip.text
            anchors.verticalCenter: parent.verticalCenter
            width: Math.min(implicitWidth, chip.maximumWidth - 44 - (chip.icon ? 46 : 0))
            value: chip.text
            size: chip.size
            color: chip.textColor
        }
    }
}
