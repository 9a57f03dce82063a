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
                        ["چه چیزی نگه می‌داریم؟", [
                            "نام، نام کاربری، تصویر، جنسیت، تاریخ تولد و آنچه درباره‌ی خودت می‌نویسی.",
                            "شماره یا ایمیلی که برای ورود می‌دهی، شناسه و مشخصات دستگاه‌هایت، نسخه و تنظیم‌های برنامه و زمان آخرین حضورت.",
                            "نتیجه‌ی بازی‌ها، سکه‌ها، خریدها و جایزه‌هایت.",
                            "دوستان، دعوت‌ها، مسدودها و گفتگوهایت.",
                            "تیکت‌ها، گزارش‌ها و پیام‌هایت به پشتیبانی.",
                            "رویدادهای استفاده از برنامه، مثل صفحه‌هایی که باز می‌کنی."
                        ].map(line => "• " + line).join("\n")],
                        ["چه کسی آن را می‌بیند؟", "بازیکن‌های دیگر نام، نام کاربری، تصویر، جنسیت، معرفی، سطح، امتیاز، موجودی، تاریخ عضویت و زمان حضورت را می‌بینند، و پیام‌هایت را کسانی که در همان گفتگو هستند. شماره، ایمیل و تاریخ تولدت را فقط پشتیبانی می‌بیند."],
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
