import QtQuick
import Velk.App
import Velk.Settings

//! Music and sounds, put into force by the button.
SettingsPage {
    id: page

    readonly property PanelSoundSetting sounds: panel

    title: Words.menu.soundAndMusic

    SettingsRow {
        icon: "ui/music"
        text: Words.menu.music
        Switch {
            objectName: "music"
            checked: page.sounds.music
            onClicked: page.sounds.music = checked
        }
    }
    SettingsRow {
        icon: "ui/sound-on"
        text: Words.menu.sounds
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
        text: Words.menu.save
        style: Theme.Green
        onClicked: {
            page.sounds.SaveDate();
            page.sounds.BackButtonClick();
        }
    }
}
