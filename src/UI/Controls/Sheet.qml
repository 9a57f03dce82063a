import QtQuick
import Velk.App

//! A panel that rises from the lower end of the screen over a dimmed page.
Item {
    id: sheet

    //! Overhangs the top at the right, for instance `games/hokm`.
    property string icon
    //! Height of the visible part.
    property real bodyHeight: 1000
    property bool open: true
    default property alias content: body.data

    signal closed

    anchors.fill: parent

    Rectangle {
        anchors.fill: parent
        color: Theme.scrim
        opacity: sheet.open ? 1 : 0
        Behavior on opacity { NumberAnimation { duration: Theme.sheetTime } }
        MouseArea {
            anchors.fill: parent
            enabled: sheet.open
            onClicked: sheet.closed()
        }
    }
    IvoryCard {
        id: plate

        // Slides instead of growing: its picture is drawn once. The lower corners stay below the screen
        width: parent.width
        height: sheet.bodyHeight + radius
        y: sheet.open ? sheet.height - sheet.bodyHeight : sheet.height + 80
        radius: Theme.dialogRadius
        edge: 0
        elevation: 3
        patterned: true
        Behavior on y { NumberAnimation { duration: Theme.sheetTime; easing.type: Easing.OutCubic } }

        MouseArea { anchors.fill: parent }
        Item {
            id: body
            width: parent.width
            height: sheet.bodyHeight
        }
        Loader {
            active: sheet.icon
            anchors { right: parent.right; rightMargin: 54 }
            y: -64
            sourceComponent: Picture {
                width: 310
                height: 310
                source: sheet.icon
            }
        }
        IconButton {
            x: 36
            y: -36
            icon: "ui/close"
            style: Theme.Red
            onClicked: sheet.closed()
        }
    }
}
