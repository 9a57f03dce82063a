import QtQuick
import Velk.App

//! The chat at a table, over the lower part of the board.
Item {
    id: sheet

    required property GamesChatManager manager
    required property ChatScene chat
    required property GamesChatReport report

    anchors.fill: parent
    visible: manager.open

    MouseArea {
        anchors.fill: parent
        onClicked: sheet.manager.open = false
    }
    Surface {
        id: body
        width: parent.width
        height: 1180 + radius
        anchors { bottom: parent.bottom; bottomMargin: -radius }
        radius: Theme.dialogRadius
        topColor: Theme.night700
        color: Theme.night800
        lip: 5
        edgeColor: Theme.night500
        elevation: 3

        MouseArea { anchors.fill: parent }
        IconButton {
            x: 36
            y: -36
            icon: "ui/close"
            style: Theme.Red
            onClicked: sheet.manager.open = false
        }
        ListView {
            id: list
            anchors { left: parent.left; right: parent.right; top: parent.top; bottom: field.top; margins: Theme.margin; topMargin: 72 }
            clip: true
            spacing: 20
            // Row 0 is the newest and lies at the bottom
            verticalLayoutDirection: ListView.BottomToTop
            model: sheet.chat.rows
            delegate: ChatRow {
                id: row
                width: list.width
                onReported: point => sheet.report.ShowPanel(messageId, -1, row.mapToItem(sheet, point))
            }
        }
        InputField {
            id: field
            objectName: "chatField"
            anchors { left: send.right; right: parent.right; leftMargin: 20; rightMargin: Theme.margin; bottom: parent.bottom; bottomMargin: body.radius + 40 }
            pill: true
            placeholder: "پیام بنویس..."
            onAccepted: sheet.submit()
        }
        IconButton {
            id: send
            objectName: "sendButton"
            x: Theme.margin
            anchors.verticalCenter: field.verticalCenter
            style: Theme.Turquoise
            icon: "ui/send"
            mirror: true
            description: "فرستادن"
            onClicked: sheet.submit()
        }
    }
    MouseArea {
        anchors.fill: parent
        enabled: sheet.report.open
        onClicked: sheet.report.Hide()
        Button {
            objectName: "reportButton"
            visible: sheet.report.open
            x: Math.max(32, Math.min(parent.width - width - 32, sheet.report.position.x))
            y: Math.max(32, Math.min(parent.height - height - 32, sheet.report.position.y))
            height: 108
            style: Theme.Red
            text: "گزارش پیام"
            icon: "ui/warning"
            onClicked: sheet.report.ReportSelectedMessage()
        }
    }
    Connections {
        target: sheet.manager
        function onOwnMessageCame() { list.positionViewAtBeginning(); }
    }

    function submit() {
        manager.SendMessageRequest(field.text);
        field.text = "";
    }
}
