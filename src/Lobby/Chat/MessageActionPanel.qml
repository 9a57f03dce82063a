import QtQuick
import Velk.App
import Velk.Chat

//! What can be done with a message. Everything else steps back, and a touch there ends it.
Item {
    id: overlay

    required property ChatPageController chat
    //! The cell of the message in its list.
    required property ChatCell source
    //! Where the header ends.
    required property real headerEnd
    readonly property var actions: {
        const all = [{ name: "reply", text: "پاسخ", icon: "ui/reply" }, { name: "copy", text: "کپی", icon: "ui/copy" }];
        if (chat.canEdit)
            all.push({ name: "edit", text: "ویرایش", icon: "ui/edit" });
        if (chat.canDelete)
            all.push({ name: "delete", text: "حذف", icon: "ui/trash" });
        if (chat.canReport)
            all.push({ name: "report", text: "گزارش", icon: "ui/report" });
        return all;
    }

    function run(action: string) {
        switch (action) {
        case "reply":
            return chat.BeginReplySelectedMessage();
        case "copy":
            return chat.CopySelectedMessage();
        case "edit":
            return chat.BeginEditSelectedMessage();
        case "delete":
            return chat.DeleteSelectedMessage();
        case "report":
            return chat.ReportSelectedMessage();
        }
    }

    Rectangle { anchors.fill: parent; color: "#800A0820" }
    MouseArea {
        anchors.fill: parent
        onPressed: overlay.chat.HideActionPanel()
        onWheel: wheel => wheel.accepted = true
    }
    ChatCell {
        id: bright
        readonly property point place: overlay.source ? overlay.source.mapToItem(overlay, 0, 0) : Qt.point(0, 0)

        enabled: false
        visible: overlay.source
        y: place.y
        width: overlay.width
        chosen: true
        index: -1
        userId: overlay.source?.userId ?? 0
        userName: ""
        avatarUrl: overlay.source?.avatarUrl ?? ""
        time: overlay.source?.time ?? ""
        isMine: overlay.source?.isMine ?? false
        message: overlay.source?.message ?? ""
        messageId: 0
        isSticker: overlay.source?.isSticker ?? false
        stickerId: overlay.source?.stickerId ?? 0
        stickerUrl: overlay.source?.stickerUrl ?? ""
        isEdited: overlay.source?.isEdited ?? false
        quote: overlay.source?.quote ?? ""
        replyTo: 0
    }
    Surface {
        id: panel

        readonly property real above: bright.y - height - 24

        anchors.horizontalCenter: parent.horizontalCenter
        y: Math.min(above >= overlay.headerEnd + 8 ? above : bright.y + bright.height + 24, overlay.height - height - 24)
        width: row.width + 40
        height: 152
        radius: 50
        topColor: Theme.ivoryTop
        color: Theme.ivoryLow
        edge: 10
        edgeColor: Theme.ivoryEdge
        elevation: 2

        MouseArea { anchors.fill: parent }
        Row {
            id: row
            x: 20
            layoutDirection: Qt.RightToLeft
            Repeater {
                model: overlay.actions
                delegate: Item {
                    id: entry
                    required property var modelData
                    required property int index
                    readonly property bool warns: modelData.name === "delete" || modelData.name === "report"

                    objectName: "action-" + modelData.name
                    width: 172
                    height: panel.height - 10
                    MouseArea { anchors.fill: parent; onClicked: overlay.run(entry.modelData.name) }
                    Picture {
                        width: 58
                        height: 58
                        anchors.horizontalCenter: parent.horizontalCenter
                        y: 22
                        source: entry.modelData.icon
                        tint: entry.warns ? Theme.pomegranate : Theme.violetDeep
                    }
                    Label {
                        width: parent.width
                        y: 78
                        text: entry.modelData.text
                        size: Theme.captionSize
                        bold: true
                        color: entry.warns ? Theme.pomegranateDeep : Theme.ink
                        horizontalAlignment: Text.AlignHCenter
                    }
                    Rectangle { visible: entry.index < overlay.actions.length - 1; width: 3; height: 72; radius: 1; y: 34; color: Theme.inkWash }
                }
            }
        }
    }
}
