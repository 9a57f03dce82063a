import QtQuick
import Velk.App
import Velk.Settings

//! The settings' first page.
SettingsPage {
    id: page

    readonly property PanelSettingApplication settings: panel

    title: Words.menu.settings

    component Arrow: Picture { width: 44; height: 44; source: "ui/forward"; tint: Theme.lilac }

    SettingsRow {
        objectName: "sound"
        icon: "ui/sound-on"
        text: Words.menu.soundAndMusic
        onClicked: page.settings.ShowPanelSound()
        Arrow {}
    }
    SettingsRow {
        objectName: "language"
        icon: "ui/settings"
        text: Words.menu.language
        onClicked: page.settings.ShowPanelLanguage()
        Arrow {}
    }
    SettingsRow {
        objectName: "help"
        icon: "ui/help"
        text: Words.menu.help
        onClicked: page.settings.ShowPanelHelp()
        Arrow {}
    }
    SettingsRow {
        objectName: "privacy"
        icon: "ui/lock"
        text: Words.menu.privacy
        onClicked: page.settings.ShowPrivacyAndSecurity()
        Arrow {}
    }
    NumberLabel {
        width: parent.width
        height: 100
        value: page.settings.version
        bold: false
        size: Theme.captionSize
        color: Theme.lilac
        horizontalAlignment: Text.AlignHCenter
    }
}
