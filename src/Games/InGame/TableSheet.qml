import QtQuick
import Velk.App
import Velk.Kit

//! A panel that rises over the lower part of a table. The game beside it stays in sight.
Item {
    id: sheet

    required property bool open
    required property real bodyHeight
    default property alias content: body.data

    //! 0 below the screen, 1 risen.
    property real rise: open ? 1 : 0

    signal closed

    Behavior on rise { NumberAnimation { duration: Theme.sheetTime; easing.type: Easing.OutCubic } }

    anchors.fill: parent
    visible: rise > 0

    MouseArea {
        anchors.fill: parent
        enabled: sheet.open
        onClicked: sheet.closed()
    }
    Surface {
        width: parent.width
        // The lower corners stay below the screen
        height: sheet.bodyHeight + radius
        // What overhangs the top has to go as well
        y: sheet.height - sheet.bodyHeight * sheet.rise + 60 * (1 - sheet.rise)
        radius: Theme.dialogRadius
        topColor: Theme.night700
        color: Theme.night800
        lip: 5
        edgeColor: Theme.night500
        elevation: 3

        MouseArea { anchors.fill: parent }
        Item {
            id: body
            width: parent.width
            height: sheet.bodyHeight
        }
        TableButton {
            x: 36
            y: -36
            icon: "ui/close"
            style: Theme.Red
            description: "بستن"
            onClicked: sheet.closed()
        }
    }
}
