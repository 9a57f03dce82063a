import QtQuick
import Velk.App

//! Tabs within a page, cards and rows.
Item {
    id: page

    Heading { anchors { right: parent.right; rightMargin: Theme.margin } y: 32; height: 96; text: "فروشگاه"; size: Theme.pageTitleSize; color: Theme.ivory }
    Segments {
        id: segments
        x: Theme.margin
        y: 152
        width: parent.width - 64
        options: ["سکه", "الماس", "بلیت", "استیکر"]
        onSelected: index => currentIndex = index
    }
    Grid {
        x: Theme.margin
        y: 300
        columns: 3
        columnSpacing: 22
        rowSpacing: 38
        layoutDirection: Qt.RightToLeft
        Repeater {
            model: [2000, 6000, 15000, 40000, 100000, 500]
            delegate: IvoryCard {
                required property int modelData
                width: (page.width - 108) / 3
                height: 484
                Picture { width: 150; height: 150; y: 60; anchors.horizontalCenter: parent.horizontalCenter; source: "currency/coin" }
                NumberLabel { y: 256; anchors.horizontalCenter: parent.horizontalCenter; value: parent.modelData; size: 44 }
                Button { x: 22; y: 338; width: parent.width - 44; height: 108; text: "19,000 تومان"; style: Theme.Green }
            }
        }
    }
    Column {
        x: Theme.margin
        y: 1340
        width: parent.width - 64
        spacing: 16
        ListRow { width: parent.width; name: "بهرام 12"; message: "پیام <b>من</b> 12"; portrait: "missing"; online: false }
        Button { width: parent.width; height: 140; text: "بازی با ربات"; icon: "ui/bot"; style: Theme.Blue }
    }
}
