import QtQuick
import Velk.App

//! A menu that comes from the left, where its button is, over a dimmed page. Its entries pop in one after the other
//! each time it becomes visible.
Item {
    id: sheet

    //! Entries with `text` and `icon`; `shown: false` leaves one out.
    required property var entries
    property int currentIndex: -1
    //! What stands above the entries.
    default property alias heading: top.data

    signal chosen(int index)
    signal closed

    anchors.fill: parent
    onVisibleChanged: {
        if (!visible) return;
        entrance.restart();
        arrival.restart();
    }

    Scrim { onClicked: sheet.closed() }
    Surface {
        id: plate

        width: Math.min(680, sheet.width * 0.7)
        // The left corners lie outside the screen
        x: -radius
        height: sheet.height
        radius: Theme.dialogRadius
        topColor: Theme.night600
        color: Theme.night900
        elevation: 3

        NumberAnimation on x { id: arrival; from: -plate.width; to: -plate.radius; duration: Theme.menuItemTime; easing.type: Easing.OutCubic }
        MouseArea { anchors.fill: parent }
        Item {
            id: body

            readonly property real room: plate.width - plate.radius
            //! Seconds since the menu came up, for the entries' way in.
            property real time: 1000
            NumberAnimation on time { id: entrance; from: 0; to: 1000; duration: 1000 }

            x: plate.radius
            width: room
            height: parent.height
            Item {
                id: top
                x: Theme.margin
                y: 48
                width: parent.width - 2 * Theme.margin
                height: childrenRect.height
            }
            ListView {
                id: list
                x: Theme.margin
                anchors { top: top.bottom; topMargin: 32; bottom: parent.bottom }
                width: parent.width - 2 * Theme.margin
                clip: contentHeight > height
                boundsBehavior: Flickable.StopAtBounds
                spacing: 14
                model: sheet.entries.map((entry, index) => ({ text: entry.text, icon: entry.icon, index: index, shown: entry.shown ?? true })).filter(entry => entry.shown)
                delegate: Glass {
                    id: entry

                    required property var modelData
                    required property int index
                    readonly property real way: Math.max(0, Math.min(1, (body.time - index * Theme.menuItemDelay) / Theme.menuItemTime))
                    readonly property real back: way - 1

                    width: list.width
                    height: 112
                    // Out, with an overshoot of 1.3
                    scale: 1 + back * back * (2.3 * back + 1.3)
                    color: touch.pressed || sheet.currentIndex === modelData.index ? Theme.night500 : Theme.glass

                    Touch {
                        id: touch
                        onClicked: sheet.chosen(entry.modelData.index)
                    }
                    Picture {
                        id: symbol
                        anchors { right: parent.right; rightMargin: 32; verticalCenter: parent.verticalCenter }
                        width: 56
                        height: 56
                        source: entry.modelData.icon
                        tint: Theme.saffronLight
                    }
                    Heading {
                        anchors { right: symbol.left; rightMargin: 28; left: parent.left; leftMargin: 24; verticalCenter: parent.verticalCenter }
                        text: entry.modelData.text
                        size: Theme.bodySize
                        color: Theme.ivory
                    }
                }
            }
        }
    }
}
