import QtQuick
import Velk.App
import Velk.Host

//! The bar below the older pages.
SceneObject {
    property alias currentIndex: tabs.currentIndex

    height: tabs.implicitHeight
    anchors { left: parent.left; right: parent.right; bottom: parent.bottom }

    BottomPanel { id: panel }
    BottomBar {
        id: tabs
        tabs: [
            { icon: "ui/home", text: "بازی‌ها" },
            { icon: "ui/shop", text: "فروشگاه" },
            { icon: "ui/friends", text: "دوستان" },
            { icon: "ui/chat", text: "گفتگو" }
        ]
        onSelected: index => [panel.ShowPanelChoseGame, panel.ShowPanelStore, panel.ShowPanelPeople, panel.ShowPanelChat][index]()
    }
}
