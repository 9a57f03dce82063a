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

        readonly property real room: width - 112
        readonly property real roomBesideTickets: support.hasTickets ? room - tickets.width - Theme.gutter : room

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

        //! The main way is large and green, and stands above the others.
        component Way: Button {
            required property bool isMain

            anchors { right: parent.right; rightMargin: 56 }
            y: isMain ? 252 : 432
            width: isMain ? card.room : card.roomBesideTickets
            height: isMain ? 156 : 132
            size: isMain ? 52 : Theme.buttonSizeMedium
            style: isMain ? Theme.Green : Theme.Blue
        }
        Way { objectName: "supportPage"; isMain: support.hasPage; icon: "ui/support"; text: "صفحه‌ی پشتیبانی"; onClicked: support.supportButtonClick() }
        Way { objectName: "supportChat"; isMain: !support.hasPage; icon: "ui/chat"; text: "گفتگو"; onClicked: support.openChat() }
        Button { id: tickets; objectName: "supportTickets"; visible: support.hasTickets; x: 56; y: 432; width: 306; height: 132; size: Theme.buttonSizeMedium; style: Theme.Purple; icon: "ui/email"; text: "تیکت‌ها"; onClicked: support.openTickets() }
    }
}
