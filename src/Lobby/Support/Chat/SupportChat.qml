import QtQuick
import Velk.App
import Velk.Support

//! The conversation with the support.
Item {
    id: page

    required property GoftinoManager panel

    MouseArea { anchors.fill: parent }
    Ground { anchors.fill: parent }
    ChatList {
        id: list
        objectName: "supportMessages"
        anchors { left: parent.left; right: parent.right; top: head.bottom; bottom: bar.top }
        spacing: 32
        model: page.panel.chatscene.rows
        delegate: GoftinoMessage {
            width: ListView.view.width
            isSeen: index >= page.panel.seenFrom
        }
        Connections {
            target: page.panel.chatscene
            function onOwnMessageShown() { list.showRow(0, 0.1); }
        }
    }
    Surface {
        id: head
        width: parent.width
        height: 168
        color: Theme.night800
        edge: 4
        edgeColor: Theme.night500
        IconButton {
            objectName: "closeSupportChat"
            anchors { right: parent.right; rightMargin: Theme.margin }
            y: 32
            icon: "ui/back"
            description: "بازگشت"
            onClicked: page.panel.BackButtonClick()
        }
        Avatar { id: face; anchors { right: parent.right; rightMargin: 156 } y: 24; width: 116; source: "avatars/avatar-09" }
        Heading { anchors { right: face.left; rightMargin: 28; verticalCenter: face.verticalCenter } text: "گفتگو با پشتیبانی"; size: 46; color: Theme.ivory }
    }
    WriteBar {
        id: bar
        isSending: page.panel.isSending
        text: page.panel.user_messege
        onTextChanged: page.panel.user_messege = text
        onSent: page.panel.SendMessageToGoftino()
    }
}
