import QtQuick
import Velk.App

//! What a seat has bid.
Surface {
    id: bubble

    required property var value
    //! It has passed.
    property bool quiet: false

    objectName: "bid"
    width: Math.max(100, number.implicitWidth + 44)
    height: 84
    radius: 30
    color: quiet ? Theme.night600 : Theme.ivory
    edge: 8
    edgeColor: quiet ? Theme.night800 : Theme.ivoryEdge
    elevation: 1

    NumberLabel {
        id: number
        anchors { centerIn: parent; verticalCenterOffset: -4 }
        value: bubble.value
        size: bubble.quiet ? Theme.secondarySize : 46
        color: bubble.quiet ? Theme.lilac : Theme.ink
    }
}
