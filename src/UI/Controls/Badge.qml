import QtQuick
import Velk.App

//! How many new things wait, on the corner of what leads to them.
Surface {
    required property int count

    width: Math.max(height, number.implicitWidth + 22)
    height: 46
    radius: 23
    color: Theme.pomegranate
    border: 4
    borderColor: "white"

    NumberLabel {
        id: number
        anchors.centerIn: parent
        value: parent.count > 99 ? "+99" : parent.count
        size: Theme.captionSize
        color: Theme.ivory
    }
}
