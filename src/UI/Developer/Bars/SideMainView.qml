import QtQuick
import Velk.App
import Velk.Host

//! The main side menu of the older pages; closed at first.
SceneObject {
    id: side

    readonly property SideMain menu: menu

    //! Nothing is quit by it.
    signal exitChosen

    active: false
    anchors.fill: parent

    SideMain { id: menu }
    SideSheet {
        entries: [
            { text: "پروفایل", icon: "ui/profile" },
            { text: "تنظیمات", icon: "ui/settings", shown: menu.hasSettings },
            { text: "راهنما", icon: "ui/help" },
            { text: "تماس با ما", icon: "ui/phone" },
            { text: "پشتیبانی", icon: "ui/support" },
            { text: "خروج", icon: "ui/exit" }
        ]
        onClosed: menu.ShowMenu()
        onChosen: index => [menu.ShowProile, menu.ShowSetting, menu.ShowHelp, menu.ShowContact, menu.ShowSupport, side.exitChosen][index]()

        Heading {
            width: parent.width
            text: "منو"
            size: Theme.pageTitleSize
            color: Theme.ivory
        }
    }
}
