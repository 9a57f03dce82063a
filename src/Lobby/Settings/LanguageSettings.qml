import QtQuick
import Velk.App
import Velk.Settings

//! The languages of the app; a touch switches at once.
SettingsPage {
    id: page

    readonly property PanelLanguageSetting languages: panel

    title: Words.menu.language

    Repeater {
        model: page.languages.locales
        delegate: SettingsRow {
            id: row
            required property string modelData
            required property int index
            objectName: "locale" + index
            icon: "ui/settings"
            text: modelData
            onClicked: page.languages.LocaleSelected(index)
            Picture {
                visible: row.index === page.languages.selectedLocale
                width: 56
                height: 56
                source: "ui/check"
                tint: Theme.pistachio
            }
        }
    }
}
