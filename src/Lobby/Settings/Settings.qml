import QtQuick
import Velk.App
import Velk.Settings

//! The settings' first page.
SettingsPage {
    id: page

    readonly property PanelSettingApplication settings: panel

    title: "تنظیمات"

    component Arrow: Picture { width: 44; height: 44; source: "ui/forward"; tint: Theme.lilac }

    SettingsRow {
        objectName: "sound"
        icon: "ui/sound-on"
        text: "صدا و موسیقی"
        onClicked: page.settings.ShowPanelSound()
        Arrow {}
    }
    SettingsRow {
        objectName: "language"
        icon: "ui/settings"
        text: "زبان"
        onClicked: page.settings.ShowPanelLanguage()
        Arrow {}
    }
    SettingsRow {
        objectName: "help"
        icon: "ui/help"
        text: "راهنما"
        onClicked: page.settings.ShowPanelHelp()
        Arrow {}
    }
    SettingsRow {
        objectName: "privacy"
        icon: "ui/lock"
        text: "حریم خصوصی و امنیت"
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
