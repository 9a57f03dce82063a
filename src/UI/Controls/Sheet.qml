import QtQuick
import Velk.App

//! A panel that rises from the lower end of the screen over a dimmed page.
Item {
    id: sheet

    //! Overhangs the top at the right, for instance `games/hokm`.
    property string icon
    //! Height of the visible part; changes slide.
    property real bodyHeight: 1000
    property bool open: true
    default property alias content: body.data

    //! 0 below the screen, 1 risen.
    property real rise: open ? 1 : 0
    property real shownHeight: bodyHeight
    //! As the card is drawn. It slides between heights, and would be painted anew for each on the way.
    property real tallest

    signal closed

    onBodyHeightChanged: tallest = Math.max(tallest, bodyHeight)
    Component.onCompleted: tallest = Math.max(tallest, bodyHeight)
    Behavior on rise { NumberAnimation { duration: Theme.sheetTime; easing.type: Easing.OutCubic } }
    Behavior on shownHeight { NumberAnimation { duration: Theme.sheetTime; easing.type: Easing.OutCubic } }

    anchors.fill: parent

    Scrim {
        opacity: sheet.rise
        enabled: sheet.open
        onClicked: sheet.closed()
    }
    IvoryCard {
        id: plate

        // Slides instead of growing: its picture is drawn once. The lower corners stay below the screen
        width: parent.width
        height: sheet.tallest + radius
        // What overhangs the top has to go as well
        y: sheet.height - sheet.shownHeight * sheet.rise + 160 * (1 - sheet.rise)
        visible: sheet.rise > 0
        radius: Theme.dialogRadius
        edge: 0
        elevation: 3
        patterned: true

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
