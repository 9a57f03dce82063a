import QtQuick
import Velk.App
import Velk.Lottery

//! A prize of the ladder, with its piece of the way at the right.
Item {
    id: row

    //! As LotteryEventController gives it.
    required property var prize
    //! How much of its piece is done.
    required property real filled
    readonly property bool main: prize.isMainPrize
    readonly property bool locked: prize.isLocked

    height: main ? 232 : 156
    Component.onCompleted: view.Bind(prize, Qt.size(width, height))

    LotteryPrizeItemView { id: view }
    Surface {
        id: rail
        anchors { right: parent.right; rightMargin: 73 }
        y: row.main ? 40 : -10
        width: 32
        height: parent.height + 10 - y
        color: Theme.night950
        radius: row.main ? 16 : 0
        Rectangle {
            x: 6
            y: parent.height * (1 - row.filled)
            width: 20
            height: parent.height * row.filled
            color: Theme.saffron
            radius: row.filled < 1 ? 10 : 0
        }
    }
    Surface {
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
        ServerPicture {
            id: art
            readonly property real rise: 12 * pulse.amount
            x: row.main ? 26 : 30
            y: (parent.height - height) / 2 - (row.main ? 18 + rise : 4)
            width: row.main ? 270 : 150
            height: row.main ? 270 : 132
            path: row.prize.banner || row.prize.background || ""
            opacity: row.locked ? 0.55 : 1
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
            anchors { right: parent.right; rightMargin: row.locked ? 108 : 40; left: art.right; leftMargin: 16; verticalCenter: parent.verticalCenter; verticalCenterOffset: -5 }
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
