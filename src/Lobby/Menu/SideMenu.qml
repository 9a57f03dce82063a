import QtQuick
import Velk.App
import Velk.Menu

//! The side menu: a drawer at the left, its items popping in one after the other.
Item {
    id: menu

    required property MainMenuPanel panel

    component Entry: SideMenuItem {
        width: column.width
        height: Math.min(implicitHeight, column.pitch - 8)
        shown: menu.panel.isMenuOpen
    }

    visible: panel.isMenuOpen
    onVisibleChanged: if (visible) slide.restart()

    Scrim {
        objectName: "closeMenu"
        onClicked: menu.panel.menuBackgroundCloseButtonClick()
    }
    Surface {
        id: drawer
        width: 620
        height: parent.height + 2 * radius
        y: -radius
        radius: Theme.dialogRadius
        topColor: Theme.night600
        color: Theme.night900
        border: 4
        borderColor: Theme.night500
        elevation: 3
        NumberAnimation on x { id: slide; from: -620; to: -64; duration: Theme.menuItemTime; easing.type: Easing.OutCubic }

        MouseArea { anchors.fill: parent }
        Column {
            id: column

            // What each entry may take, so that the version has its room below them
            readonly property real pitch: (menu.height - 150) / 12

            anchors { left: parent.left; right: parent.right; top: parent.top; leftMargin: 64 + Theme.margin; rightMargin: Theme.margin; topMargin: drawer.radius + 48 }
            spacing: Math.max(8, Math.min(20, pitch - 124))

            Entry {
                objectName: "profile"
                place: 0
                icon: "ui/profile"
                text: Words.menu.profile
                onClicked: menu.panel.MenuItemProfileButtonClick()
            }
            Entry {
                objectName: "inbox"
                place: 1
                icon: "ui/inbox"
                text: Words.menu.inbox
                marked: menu.panel.hasUnreadMessages
                onClicked: menu.panel.MenuItemInboxButtonClick()
            }
            Entry {
                objectName: "store"
                place: 2
                icon: "ui/shop"
                text: Words.menu.shop
                onClicked: menu.panel.MenuItemStoreButtonClick()
            }
            Entry {
                objectName: "contact"
                place: 3
                icon: "ui/phone"
                text: Words.menu.contact
                onClicked: menu.panel.MenuItemContactButtonClick()
            }
            Entry {
                objectName: "support"
                place: 4
                icon: "ui/support"
                text: Words.menu.support
                onClicked: menu.panel.MenuItemSupportButtonClick()
            }
            Entry {
                objectName: "share"
                place: 5
                icon: "ui/share"
                text: Words.menu.invite
                onClicked: menu.panel.MenuItemShareButtonClick()
            }
            Entry {
                objectName: "settings"
                place: 6
                icon: "ui/settings"
                text: Words.menu.settings
                onClicked: menu.panel.MenuItemSettingButtonClick()
            }
            Entry {
                objectName: "signIn"
                place: 7
                icon: "ui/unlock"
                text: Words.menu.signIn
                onClicked: menu.panel.MenuItemSignInButtonClick()
            }
            Entry {
                objectName: "music"
                place: 8
                icon: checked ? "ui/music" : "ui/music-off"
                text: Words.menu.music
                isSwitch: true
                checked: menu.panel.isMusicOn
                onClicked: checked ? menu.panel.MenuItemMusicOffButtonClick() : menu.panel.MenuItemMusicOnButtonClick()
            }
            Entry {
                objectName: "sound"
                place: 9
                icon: checked ? "ui/sound-on" : "ui/sound-off"
                text: Words.menu.sounds
                isSwitch: true
                checked: menu.panel.isSoundOn
                onClicked: checked ? menu.panel.MenuItemSoundOffButtonClick() : menu.panel.MenuItemSoundOnButtonClick()
            }
            Entry {
                objectName: "reportBug"
                place: 10
                icon: "ui/bug"
                text: Words.menu.reportBug
                onClicked: menu.panel.MenuItemReportBugButtonClick()
            }
            Entry {
                objectName: "exit"
                place: 11
                icon: "ui/exit"
                text: Words.menu.exit
                onClicked: menu.panel.MenuItemExitButtonClick()
            }
        }
        NumberLabel {
            objectName: "version"
            anchors { horizontalCenter: column.horizontalCenter; bottom: parent.bottom; bottomMargin: drawer.radius + 36 }
            value: menu.panel.version
            bold: false
            size: Theme.captionSize
            color: Theme.lilac
        }
    }
}
