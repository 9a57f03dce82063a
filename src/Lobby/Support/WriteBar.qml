import QtQuick
import Velk.App

//! Where a message is written, at the lower end of a conversation.
Surface {
    id: bar

    property alias text: field.text
    property alias tapsOnce: send.tapsOnce
    //! The last message is still on its way.
    property bool isSending: false

    signal sent

    anchors { left: parent.left; right: parent.right; bottom: parent.bottom; bottomMargin: -radius }
    height: 172 + radius
    radius: Theme.cardRadius
    topColor: "#2F2A6B"
    color: "#1B1840"
    lip: 5
    edgeColor: Theme.night500
    elevation: 3

    MouseArea { anchors.fill: parent }
    InputField {
        id: field
        objectName: "messageField"
        anchors { left: send.right; right: parent.right; leftMargin: 20; rightMargin: Theme.margin }
        y: 32
        pill: true
        input.maximumLength: TextLength.Letter
        placeholder: "پیام بنویس…"
        onAccepted: bar.sent()
    }
    IconButton {
        id: send
        objectName: "sendMessage"
        x: Theme.margin
        y: 32
        width: 104
        height: 104
        style: Theme.Turquoise
        icon: "ui/send"
        mirror: true
        enabled: !bar.isSending
        description: "فرستادن"
        onClicked: bar.sent()
    }
}
