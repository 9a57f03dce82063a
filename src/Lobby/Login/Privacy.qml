import QtQuick
import Velk.App
import Velk.Login

//! What happens with the user's data, in plain words.
Item {
    id: page

    required property PanelPrivacyAndSecurity panel

    Ground { anchors.fill: parent }
    Header {
        title: "حریم خصوصی و امنیت"
        onBack: page.panel.BackButtonClick()
    }
    Flickable {
        anchors { fill: parent; topMargin: 180 }
        contentHeight: card.height + 80
        IvoryCard {
            id: card
            x: Theme.margin
            width: parent.width - 2 * Theme.margin
            height: words.height + 110
            Column {
                id: words
                x: 48
                y: 44
                width: parent.width - 96
                spacing: 28
                Repeater {
                    model: [
                        ["چه چیزی نگه می‌داریم؟", "نام و تصویری که انتخاب می‌کنی، شماره یا ایمیلی که برای ورود می‌دهی، و نتیجه‌ی بازی‌هایت."],
                        ["چه کسی آن را می‌بیند؟", "بازیکن‌های دیگر نام، تصویر و امتیازت را می‌بینند. شماره و ایمیلت را فقط پشتیبانی می‌بیند."],
                        ["حسابت امن می‌ماند", "کد ورود را به هیچ‌کس نده. ما هرگز آن را از تو نمی‌پرسیم."],
                        ["سؤالی داری؟", "از بخش پشتیبانی برایمان بنویس."]
                    ]
                    delegate: Column {
                        id: chapter
                        required property var modelData
                        width: words.width
                        Heading { width: parent.width; text: chapter.modelData[0]; size: Theme.sectionSize }
                        Label {
                            width: parent.width
                            text: chapter.modelData[1]
                            color: Theme.inkSoft
                            wrapMode: Text.Wrap
                        }
                    }
                }
            }
        }
    }
}
