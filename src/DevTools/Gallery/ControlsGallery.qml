import QtQuick
import Velk.App

//! All shared controls on a few pages, for developers and designers; the bottom bar turns the pages.
Item {
    id: gallery

    property int page: 2

    Ground { anchors.fill: parent }
    Loader {
        anchors.fill: parent
        source: ["GalleryCards.qml", "GalleryPopups.qml", "GalleryBoard.qml", "GalleryChat.qml", "GallerySheet.qml"][gallery.page]
    }
    BottomBar {
        currentIndex: gallery.page
        tabs: [
            { icon: "ui/shop", text: "فروشگاه" },
            { icon: "ui/gift", text: "جایزه‌ها" },
            { icon: "ui/home", text: "خانه" },
            { icon: "ui/chat", text: "گفتگو" },
            { icon: "ui/profile", text: "پروفایل" }
        ]
        counts: [0, 1, 0, 3, 0]
        onSelected: index => gallery.page = index
    }
}
