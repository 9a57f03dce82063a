import QtQuick
import Velk.App
import Velk.Lottery

//! A prize of the ladder, with its piece of the way at the right: from the mark of the prize below to its own.
Item {
    id: row

    //! As LotteryEventController gives it.
    required property var prize
    //! How much of its piece is done.
    required property real filled
    //! To the row below, unless it is the lowest.
    required property real gap
    required property bool isLowest
    readonly property real usualHeight: 156
    readonly property bool main: prize.isMainPrize
    readonly property bool locked: prize.isLocked

    objectName: "prize" + prize.ticketRequired
    height: main ? 232 : usualHeight
    Component.onCompleted: view.Bind(prize, Qt.size(width, height))

    LotteryPrizeItemView { id: view }

    Item {
        id: way
        anchors { top: mark.bottom; horizontalCenter: mark.horizontalCenter }
        width: 20
        height: row.height - y + row.gap + (row.isLowest ? 0 : (row.usualHeight - mark.height) / 2)

        // Its ends lie under the marks
        Surface {
            anchors { fill: parent; margins: -6; topMargin: -16; bottomMargin: row.isLowest ? -6 : -16 }
            color: Theme.night950
            radius: 16
        }
        Rectangle {
            objectName: "fill"
            visible: row.filled > 0
            anchors { bottom: parent.bottom; bottomMargin: row.isLowest ? 0 : -10 }
            width: parent.width
            height: way.height * row.filled - anchors.bottomMargin + (row.filled === 1 ? radius : 0)
            color: Theme.saffron
            radius: 10
        }
    }
    Surface {
        id: mark
        objectName: "mark"
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        width: 178
        height: 72
        radius: 36
        topColor: row.filled === 1 ? "#FFDB7E" : Theme.night500
        color: row.filled === 1 ? Theme.saffron : Theme.night600
        edge: 7
        edgeColor: row.filled === 1 ? Theme.saffronDeep : Theme.night800
        elevation: 1
        NumberLabel {
            anchors { centerIn: parent; verticalCenterOffset: -4 }
            value: row.prize.ticketRequired
            color: row.filled === 1 ? Theme.inkGold : Theme.ivory
        }
    }
    Surface {
        visible: row.prize.isLastUnlocked
        anchors { fill: card; margins: -9 }
        radius: 52
        color: Theme.sky
    }
    Surface {
        id: card
        width: parent.width - 206
        height: parent.height
        radius: Theme.rowRadius
        topColor: row.main ? "#A98AFB" : row.locked ? Theme.night500 : Theme.ivoryTop
        color: row.main ? "#6A3FD0" : row.locked ? Theme.night600 : Theme.ivoryLow
        edge: 10
        edgeColor: row.main ? "#43248F" : row.locked ? Theme.night800 : Theme.ivoryEdge
        pattern: row.main ? "#1AFFFFFF" : "transparent"
        elevation: 1

        Picture { visible: row.main; x: -60; y: -110; width: 440; height: 440; source: "parts/glow-saffron" }
        // The main prize has it behind its name, and a larger picture beside that
        ServerPicture {
            id: background
            visible: !row.main || path !== art.path
            x: row.main ? parent.width - width - 24 : 30
            y: (parent.height - height) / 2 - 4
            width: row.main ? 200 : 150
            height: row.main ? 200 : 132
            path: row.prize.background
            opacity: row.main ? 0.25 : row.locked ? 0.55 : 1
        }
        ServerPicture {
            id: art
            readonly property real rise: 12 * pulse.amount
            visible: row.main
            x: 26
            y: (parent.height - height) / 2 - 18 - rise
            width: 270
            height: 270
            path: row.prize.banner
            Pulse { id: pulse; running: row.main; period: 5000 }
        }
        ServerPicture {
            visible: row.main
            x: 14
            y: parent.height - height - 20 - art.rise
            width: 92
            height: 92
            path: row.prize.animation
        }
        Heading {
            anchors { right: parent.right; rightMargin: row.locked ? 108 : 40; left: row.main ? art.right : background.right; leftMargin: 16; verticalCenter: parent.verticalCenter; verticalCenterOffset: -5 }
            text: row.prize.name
            size: row.main ? 54 : 40
            color: row.main ? "white" : row.locked ? Theme.lilac : Theme.ink
            fontSizeMode: Text.HorizontalFit
            minimumPixelSize: Theme.smallestSize
        }
        Picture {
            visible: row.locked
            anchors { right: parent.right; rightMargin: 34; verticalCenter: parent.verticalCenter; verticalCenterOffset: -5 }
            width: 54
            height: 54
            source: "ui/lock"
            tint: Theme.lilac
        }
    }
}
