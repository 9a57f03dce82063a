import QtQuick
import Velk.App
import Velk.Host

//! The bar below the older pages.
SceneObject {
    id: bar

    property alias currentIndex: tabs.currentIndex

    //! After the page of a tab was shown.
    signal movedOn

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
        onSelected: index => {
            [panel.ShowPanelChoseGame, panel.ShowPanelStore, panel.ShowPanelPeople, panel.ShowPanelChat][index]();
            bar.movedOn();
        }
    }
}
