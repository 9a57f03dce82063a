import QtQuick
import Velk.App
import Velk.DevTools
import Velk.Host

//! The older store: free coins on its first page, packs of coins on the second.
OlderPage {
    id: page

    required property PanelStore panel

    title: "فروشگاه"
    tab: 1
    Component.onCompleted: panel.pages = [free, packs]

    Item {
        parent: page.body
        anchors.fill: parent

        GameTitleStrip { id: strip; x: Theme.margin; width: parent.width - 2 * Theme.margin }
        Segments {
            id: tabs
            anchors { top: strip.bottom; left: strip.left; right: strip.right }
            options: ["سکه‌ی رایگان", "خرید سکه"]
            currentIndex: packs.active ? 1 : 0
            onSelected: index => page.panel.ShowPanelStore(index)
        }
        SceneObject {
            id: free
            anchors { fill: parent; topMargin: tabs.y + tabs.height }
            OlderNote { icon: "ui/gift"; text: "سکه‌های رایگان در «جایزه‌ها»ی منوی اصلی هستند" }
        }
        OldShopPage {
            id: packs
            active: false
            anchors.fill: free
        }
    }
}
