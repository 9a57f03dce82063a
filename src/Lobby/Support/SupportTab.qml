import QtQuick
import Velk.App
import Velk.Host
import Velk.Support

//! Help, in the main menu: the page on the web, the chat, and the tickets.
SceneObject {
    id: page

    anchors.fill: parent

    SupportPanel { id: support }
    Picture { anchors.horizontalCenter: parent.horizontalCenter; y: -52; width: 1300; height: 1300; source: "parts/medallion"; opacity: 0.6 }
    Picture { anchors.horizontalCenter: parent.horizontalCenter; y: -52; width: 1200; height: 1200; source: "parts/glow-turquoise"; opacity: 0.5 }
    Picture {
        anchors { horizontalCenter: parent.horizontalCenter; bottom: card.top; bottomMargin: -24 }
        height: Math.min(950, card.y)
        width: height * 640 / 760
        source: "narrator/happy"
    }
    IvoryCard {
        id: card
        x: Theme.margin
        anchors { bottom: parent.bottom; bottomMargin: 188 + 76 }
        width: parent.width - 2 * Theme.margin
        height: 620
        radius: Theme.dialogRadius
        edge: 14
        elevation: 3
        patterned: true
        Heading { width: parent.width; y: 36; text: "کمک لازم داری؟"; size: 64; horizontalAlignment: Text.AlignHCenter }
        Label { x: 48; width: parent.width - 96; y: 154; text: "مشکل یا پیشنهادت را برایمان بنویس."; size: 38; color: Theme.inkSoft; horizontalAlignment: Text.AlignHCenter }
        Button { objectName: "supportPage"; x: 56; y: 252; width: parent.width - 112; height: 156; style: Theme.Green; icon: "ui/support"; text: "صفحه‌ی پشتیبانی"; size: 52; onClicked: support.supportButtonClick() }
        Row {
            id: row
            readonly property real cell: support.hasTickets ? (width - spacing) / 2 : width
            x: 56
            y: 432
            width: parent.width - 112
            layoutDirection: Qt.RightToLeft
            spacing: Theme.gutter
            Button { objectName: "supportChat"; width: row.cell; height: 132; style: Theme.Blue; icon: "ui/chat"; text: "گفتگو"; onClicked: support.openChat() }
            Button { objectName: "supportTickets"; visible: support.hasTickets; width: row.cell; height: 132; style: Theme.Purple; icon: "ui/email"; text: "تیکت‌ها"; onClicked: support.openTickets() }
        }
    }
}
