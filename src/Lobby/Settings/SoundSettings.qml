import QtQuick
import Velk.App
import Velk.Settings

//! Music and sounds, put into force by the button.
SettingsPage {
    id: page

    readonly property PanelSoundSetting sounds: panel

    title: "صدا و موسیقی"

    SettingsRow {
        icon: "ui/music"
        text: "موسیقی"
        Switch {
            objectName: "music"
            checked: page.sounds.music
            onClicked: page.sounds.music = checked
        }
    }
    SettingsRow {
        icon: "ui/sound-on"
        text: "صداها"
        Switch {
            objectName: "soundEffect"
            checked: page.sounds.soundEffect
            onClicked: page.sounds.soundEffect = checked
        }
    }
    Button {
        objectName: "save"
        width: parent.width
        height: 140
        text: "ذخیره"
        style: Theme.Green
        onClicked: {
            page.sounds.SaveDate();
            page.sounds.BackButtonClick();
        }
    }
}
