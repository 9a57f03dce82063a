import QtQuick
import Velk.App
import Velk.Chat

//! Who it is with, the messages from the bottom up, and the input.
Item {
    id: page

    required property ChatPageController chat

    MouseArea { anchors.fill: parent }
    Ground { anchors.fill: parent }
    ChatList {
        id: list
        objectName: "messages"
        anchors { left: parent.left; right: parent.right; top: head.bottom; bottom: foot.top }
        clip: false // head and foot cover what is beyond
        model: page.chat.rows
        onAtNewestChanged: if (!gliding) page.chat.atBottom = atNewest
        onGlidingChanged: if (!gliding) page.chat.atBottom = atNewest
        onMovementStarted: page.chat.HideActionPanel()
        onMessageClicked: cell => page.chat.ShowActionPanelForMessage(cell.index)
        onQuoteClicked: messageId => page.chat.ScrollToMessage(messageId)
        Connections {
            target: page.chat
            function onScrollWanted(row: int, duration: real) { list.showRow(row, duration); }
            function onFocusWanted() { field.input.forceActiveFocus(); field.input.cursorPosition = field.text.length; }
        }
    }
    Surface {
        id: head
        y: -radius
        width: parent.width
        height: 160 + radius
        radius: Theme.cardRadius
        topColor: Theme.night700
        color: "#221D52"
        edge: 4
        edgeColor: Theme.night500
        elevation: 2
    }
    MouseArea { width: parent.width; height: 160 }
    IconButton {
        objectName: "closeConversation"
        x: parent.width - width - Theme.margin
        y: 32
        icon: "ui/back"
        description: "بازگشت"
        onClicked: page.chat.CloseConversation()
    }
    Avatar {
        id: portrait
        objectName: "peer"
        width: 112
        x: parent.width - 256
        y: 24
        user: page.chat.peer
        buttonAction: ProfileImage.ShowMiniProfile
    }
    Label {
        anchors { right: portrait.left; rightMargin: 28; left: parent.left; leftMargin: 48; verticalCenter: portrait.verticalCenter }
        text: page.chat.title
        size: Theme.sectionSize
        bold: true
        color: Theme.ivory
    }
    IconButton {
        objectName: "newest"
        visible: !page.chat.atBottom && !list.gliding
        x: parent.width - width - Theme.margin
        y: foot.y - height - 28
        width: 108
        height: 108
        style: Theme.Turquoise
        icon: "ui/down"
        description: "آخرین پیام"
        count: page.chat.unread
        onClicked: page.chat.OnClickScrollToBottom()
    }
    Surface {
        id: foot
        readonly property bool replying: page.chat.replyPreview

        width: parent.width
        height: (replying ? 300 : 176) + radius
        y: parent.height - height + radius
        radius: Theme.cardRadius
        topColor: "#2F2A6B"
        color: "#1B1840"
        lip: 5
        edgeColor: Theme.night500
        elevation: 3

        MouseArea { anchors.fill: parent }
        Item {
            visible: foot.replying
            y: 24
            x: Theme.margin
            width: parent.width - 2 * Theme.margin
            height: 96
            Surface { anchors.fill: parent; radius: 30; color: Theme.well }
            Picture { id: arrow; width: 46; height: 46; anchors { right: parent.right; rightMargin: 26; verticalCenter: parent.verticalCenter } source: "ui/reply"; tint: Theme.turquoiseLight }
            Label {
                anchors { right: arrow.left; rightMargin: 22; left: parent.left; leftMargin: 104; verticalCenter: parent.verticalCenter }
                text: page.chat.replyPreview
                maximumLineCount: 1
                size: Theme.secondarySize
                color: Theme.ivory
            }
            Item {
                objectName: "cancelReply"
                width: 96
                height: 96
                Picture { width: 44; height: 44; anchors.centerIn: parent; source: "ui/close"; tint: Theme.lilac }
                MouseArea { anchors.fill: parent; onClicked: page.chat.CancelReply() }
            }
        }
        IconButton {
            id: send
            objectName: "sendMessage"
            x: 28
            y: foot.replying ? 144 : 36
            width: 104
            height: 104
            icon: page.chat.editing ? "ui/check" : "ui/send"
            mirror: !page.chat.editing
            style: Theme.Turquoise
            enabled: !page.chat.peerLeft
            description: "فرستادن"
            onClicked: {
                page.chat.OnClickSend();
                if (!field.text.trim()) field.input.forceActiveFocus(); // there is something to write first
            }
        }
        InputField {
            id: field
            objectName: "messageField"
            visible: !page.chat.peerLeft
            anchors { left: send.right; leftMargin: 20; right: smile.left; rightMargin: 20 }
            y: send.y
            pill: true
            placeholder: "پیام بنویس…"
            text: page.chat.input
            input.maximumLength: TextLength.Letter
            onTextChanged: page.chat.input = text
            onAccepted: page.chat.OnClickSend()
        }
        IconButton {
            id: smile
            objectName: "openStickers"
            x: parent.width - width - 28
            y: send.y
            width: 104
            height: 104
            icon: "ui/sticker"
            style: Theme.Yellow
            enabled: !page.chat.peerLeft
            description: "استیکر"
            onClicked: sheet.open()
        }
        Chip {
            objectName: "peerLeftNote"
            visible: page.chat.peerLeft
            anchors { horizontalCenter: field.horizontalCenter; verticalCenter: send.verticalCenter }
            text: "کاربر مقابل از این گفتگو خارج شده است."
        }
    }
    // The message that something is done with stays bright
    Loader {
        active: page.chat.selected >= 0
        anchors.fill: parent
        sourceComponent: MessageActionPanel {
            chat: page.chat
            source: list.itemAtIndex(page.chat.selected)
            headerEnd: 160
        }
    }
    StickerPanel { id: sheet; mode: "normal" }
    Connections {
        target: page.chat
        // Whatever leads out of the conversation
        function onChanged() { if (!page.chat.open) sheet.close(); }
    }
}
