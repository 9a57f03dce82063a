import QtQuick
import Velk.App
import Velk.Host

//! The side menu of one's own profile; closed at first.
SceneObject {
    readonly property SideMenuProfileUser menu: menu

    active: false
    anchors.fill: parent

    SideMenuProfileUser { id: menu }
    SideSheet {
        entries: [
            { text: "ویرایش پروفایل", icon: "ui/edit", shown: menu.canEdit },
            { text: "تنظیمات", icon: "ui/settings" },
            { text: "زبان", icon: "ui/chat" },
            { text: "حریم خصوصی", icon: "ui/lock" }
        ]
        onClosed: menu.ShowMenu()
        onChosen: index => [menu.ShowEditProfile, menu.ShowSetting, menu.ShowPanelLanguageSetting, menu.ShowPrivacyAndSecurity][index]()

        Heading {
            width: parent.width
            text: "پروفایل من"
            size: Theme.pageTitleSize
            color: Theme.ivory
        }
    }
}
