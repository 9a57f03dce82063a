import QtQuick
import Velk.App

//! A conversation in the list: who, the last message, and what is unread.
IvoryCard {
    id: card

    required property var row
    required property int index
    readonly property bool unread: row.unread > 0

    signal opened
    signal menuWanted

    objectName: "chat" + row.id
    height: 168
    radius: Theme.rowRadius
    edge: 10
    elevation: 1
    // What is scaled to nothing would take touches anywhere on the screen
    enabled: scale > 0

    //! For a row that is new: it grows from nothing, a little after the one above.
    function popIn() {
        scale = 0;
        arrival.start();
    }

    SequentialAnimation {
        id: arrival
        PauseAnimation { duration: 50 * Math.max(0, Math.min(card.index, 8)) }
        NumberAnimation { target: card; property: "scale"; to: 1; duration: 400; easing.type: Easing.OutBack }
    }
    MouseArea { anchors.fill: parent; onClicked: card.opened() }
    Avatar {
        visible: !card.row.room
        width: 116
        anchors { right: parent.right; rightMargin: 26 }
        y: 21
        user: card.row.user
        buttonAction: ProfileImage.ShowMiniProfile
    }
    Surface {
        visible: card.row.room
        width: 116
        height: 116
        radius: 58
        anchors { right: parent.right; rightMargin: 26 }
        y: 21
        topColor: Theme.turquoise
        color: Theme.turquoiseDeep
        border: 6
        borderColor: Theme.saffron
        elevation: 1
        Picture { anchors.centerIn: parent; width: 70; height: 70; rotation: -12; antialiasing: true; source: "dice/ivory-5" }
    }
    Label {
        anchors { right: parent.right; left: parent.left; rightMargin: 170; leftMargin: 250 }
        y: 52 - height / 2
        text: card.row.name
        size: Theme.nameSize
        bold: true
    }
    Label {
        anchors { right: parent.right; left: parent.left; rightMargin: 170; leftMargin: 190 }
        y: 106 - height / 2
        text: card.row.preview
        size: Theme.secondarySize
        bold: card.unread
        color: card.unread ? Theme.ink : Theme.inkSoft
    }
    NumberLabel {
        x: 118
        y: 52 - height / 2
        value: card.row.time
        bold: card.unread
        size: Theme.captionSize
        color: card.unread ? Theme.turquoiseDeep : Theme.inkSoft
    }
    Badge { visible: card.unread; count: card.row.unread; x: 124; y: 84 }
    Item {
        objectName: "chatMenu"
        visible: !card.row.room
        x: 12
        y: 31
        width: 96
        height: 96
        Picture { anchors.centerIn: parent; width: 52; height: 52; rotation: 90; source: "ui/more"; tint: Theme.inkSoft }
        MouseArea { anchors.fill: parent; onClicked: card.menuWanted() }
    }
}
