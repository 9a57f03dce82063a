import QtQuick
import Velk.App

//! A letter to the support: what it is about, who takes it, and when it was written.
IvoryCard {
    id: card

    required property string subject
    required property string date
    //! Empty until it is known.
    required property string ticketGroup
    property int category
    readonly property color tone: ["#2360B5", "#C98312", "#D9364F", "#0E7C80"][Math.max(0, category - 1) % 4]

    signal clicked

    height: 212
    radius: Theme.rowRadius
    edge: 10
    elevation: 1

    Touch { onClicked: card.clicked() }
    Surface {
        id: disc
        anchors { right: parent.right; rightMargin: 28; verticalCenter: parent.verticalCenter; verticalCenterOffset: -5 }
        width: 132
        height: 132
        radius: 42
        topColor: Qt.lighter(card.tone, 1.25)
        color: card.tone
        edge: 9
        edgeColor: Qt.darker(card.tone, 1.45)
        Picture { anchors { centerIn: parent; verticalCenterOffset: -4 } width: 76; height: 76; source: "ui/chat"; tint: "white" }
    }
    Label {
        anchors { right: disc.left; rightMargin: 28; left: arrow.right; leftMargin: 20 }
        y: 22
        text: card.subject
        size: 42
        bold: true
    }
    Chip {
        visible: card.ticketGroup
        anchors { right: disc.left; rightMargin: 24 }
        y: 110
        onIvory: true
        text: card.ticketGroup
        size: 30
    }
    NumberLabel { x: 110; y: 118; value: card.date; bold: false; size: 30; color: Theme.inkSoft }
    Picture { id: arrow; x: 32; anchors { verticalCenter: parent.verticalCenter; verticalCenterOffset: -5 } width: 52; height: 52; source: "ui/forward"; tint: Theme.inkSoft }
}
