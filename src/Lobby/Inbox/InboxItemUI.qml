import QtQuick
import Velk.App

//! A message of the list: its kind, what it is about, and whether it was read.
IvoryCard {
    id: row

    //! Title, description, date, isRead and category.
    required property var message
    readonly property bool fresh: !message.isRead
    //! Icon and colour by category.
    readonly property var categoryIcons: ({
            1: ["ui/info", "#2360B5"],
            2: ["ui/gift", "#D9364F"],
            3: ["ui/trophy", "#C98312"],
            4: ["ui/friends", "#0E7C80"],
            5: ["ui/support", "#5B34B8"]
        })
    readonly property var defaultIcon: ["ui/bell", "#B95317"]
    readonly property var kind: categoryIcons[message.category] ?? defaultIcon

    signal clicked

    height: Math.max(206, about.y + about.height + 30)
    radius: Theme.rowRadius
    edge: 10
    elevation: 1
    topColor: fresh ? Theme.ivoryTop : Theme.night500
    color: fresh ? Theme.ivoryLow : Theme.night600
    edgeColor: fresh ? Theme.ivoryEdge : Theme.night800

    Touch { onClicked: row.clicked() }
    Surface {
        id: disc
        anchors { right: parent.right; rightMargin: 30; verticalCenter: parent.verticalCenter; verticalCenterOffset: -5 }
        width: 136
        height: 136
        radius: 44
        topColor: Qt.lighter(row.kind[1], 1.25)
        color: row.kind[1]
        edge: 10
        edgeColor: Qt.darker(row.kind[1], 1.45)
        Picture { anchors { centerIn: parent; verticalCenterOffset: -5 } width: 80; height: 80; source: row.kind[0]; tint: "white" }
    }
    RedDot {
        objectName: "unread"
        visible: row.fresh
        anchors { right: disc.right; rightMargin: -10; top: disc.top; topMargin: -10 }
    }
    Label {
        anchors { right: disc.left; rightMargin: 30; left: date.right; leftMargin: 24 }
        y: 18
        text: row.message.title
        size: 42
        bold: true
        fontSizeMode: Text.HorizontalFit
        minimumPixelSize: Theme.captionSize
        color: row.fresh ? Theme.ink : Theme.ivory
    }
    NumberLabel {
        id: date
        x: 32
        y: 28
        value: row.message.date
        bold: false
        size: Theme.captionSize
        color: row.fresh ? Theme.inkSoft : Theme.lilac
    }
    Label {
        id: about
        anchors { right: disc.left; rightMargin: 30; left: parent.left; leftMargin: 32 }
        y: 92
        text: row.message.description
        size: 34
        wrapMode: Text.Wrap
        maximumLineCount: 2
        color: row.fresh ? Theme.inkSoft : Theme.lilac
    }
}
