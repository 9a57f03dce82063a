import QtQuick
import Velk.App

//! How far something is, filling from the right.
Surface {
    id: bar

    //! 0 to 1.
    required property real value
    property color fillColor: Theme.saffron

    implicitWidth: 400
    implicitHeight: 56
    radius: height / 2
    color: Theme.night950
    border: 4
    borderColor: "#665F7A"

    Surface {
        readonly property real room: bar.width - 12

        visible: bar.value > 0
        anchors { right: parent.right; rightMargin: 6; verticalCenter: parent.verticalCenter }
        height: parent.height - 12
        width: Math.min(room, Math.max(height, room * bar.value))
        radius: height / 2
        topColor: Qt.lighter(bar.fillColor, 1.12)
        color: bar.fillColor
        edge: 4
        edgeColor: Qt.darker(bar.fillColor, 1.25)

        Surface {
            visible: parent.width > 2 * parent.radius
            x: 12
            y: 6
            width: parent.width - 24
            height: 9
            radius: 4
            color: "#8CFFFFFF"
        }
    }
}
