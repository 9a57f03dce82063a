import QtQuick
import Velk.App
import Velk.Support

//! A letter and what the support and the user wrote about it.
Item {
    id: page

    required property PanelTicketReply panel

    Ground { anchors.fill: parent }
    ListView {
        id: list
        anchors { left: parent.left; right: parent.right; top: about.bottom; bottom: bar.top }
        topMargin: 40
        bottomMargin: 40
        clip: true
        spacing: 30
        model: page.panel.rows
        onCountChanged: Qt.callLater(positionViewAtEnd)
        delegate: Item {
            id: reply

            required property var modelData
            readonly property bool own: !modelData.isStaff

            width: ListView.view.width
            height: words.height
            Avatar {
                visible: reply.own
                x: parent.width - width - Theme.margin
                anchors.bottom: parent.bottom
                width: 95
                ringColor: Theme.turquoise
                user: page.panel.user
            }
            Avatar {
                visible: !reply.own
                x: Theme.margin
                anchors.bottom: parent.bottom
                width: 95
                source: "avatars/avatar-09"
            }
            ChatBubble {
                id: words
                objectName: reply.own ? "ownReply" : "staffReply"
                x: reply.own ? parent.width - width - 152 : 152
                own: reply.own
                text: reply.modelData.text
                time: reply.modelData.date
                alignment: reply.modelData.isRtl ? Text.AlignRight : Text.AlignLeft
                maximumWidth: Math.min(776, parent.width - 300)
            }
        }
    }
    Header {
        title: "گفتگوی تیکت"
        onBack: page.panel.BackButtonClick()
    }
    IvoryCard {
        id: about
        x: Theme.margin
        y: 168
        width: parent.width - 2 * Theme.margin
        height: 184
        radius: Theme.rowRadius
        edge: 10
        Label { anchors { right: parent.right; left: parent.left; leftMargin: 36; rightMargin: 36 } y: 14; text: page.panel.subject; size: 44; bold: true }
        Chip { visible: text; anchors { right: parent.right; rightMargin: 32 } y: 92; onIvory: true; text: page.panel.ticketGroup; size: 30 }
        NumberLabel { x: 36; y: 100; value: page.panel.date; bold: false; size: 30; color: Theme.inkSoft }
    }
    WriteBar {
        id: bar
        tapsOnce: true
        isSending: page.panel.isSending
        text: page.panel.txtMessage
        onTextChanged: page.panel.txtMessage = text
        onSent: page.panel.SendReply()
    }
}
