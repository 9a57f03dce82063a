import QtQuick
import Velk.App

//! A conversation.
Item {
    Header { id: header; title: "گفتگو"; leftIcon: "ui/menu" }
    component Line: Item {
        id: line
        property alias text: bubble.text
        property alias time: bubble.time
        property alias own: bubble.own
        property alias receipt: bubble.receipt
        width: parent.width
        height: bubble.height
        Avatar {
            visible: !bubble.own
            x: 24
            y: parent.height - height
            width: 84
            source: "avatars/avatar-02"
            ringColor: Theme.ivoryShade
        }
        ChatBubble { id: bubble; x: own ? line.width - width - 28 : 124 }
    }
    Column {
        y: 256
        width: parent.width
        spacing: 18
        Line { own: false; text: "سلام آرش! دیشب عجب دست حکمی شد"; time: "20:14" }
        Line { own: true; text: "سلام نگار، هفت به شش! هنوز باورم نمی‌شود."; time: "20:15"; receipt: 2 }
        Line { own: false; text: "امشب ساعت نه یک تخته نرد بزنیم؟ بازنده باید یک گنجینه‌ی طلایی باز کند."; time: "20:17" }
        Line { own: true; text: "قبول! آماده باش."; time: "20:18"; receipt: 1 }
        Line { own: false; text: "<b>متن</b> ساده 12"; time: "20:19" }
    }
    InputField {
        y: 1280
        x: 148
        width: parent.width - 180
        pill: true
        placeholder: "پیام بنویس…"
    }
    IconButton { x: 28; y: 1284; icon: "ui/send"; mirror: true; style: Theme.Turquoise }
}
