import QtQuick
import Velk.App
import Velk.Host
import Velk.Settings

//! The pages of the settings.
SceneObject {
    anchors.fill: parent

    LobbyPanel {
        view: Qt.resolvedUrl("Settings")
        panel: PanelSettingApplication { typePanel: PanelType.Panel_Setting }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("SoundSettings")
        panel: PanelSoundSetting {}
    }
    LobbyPanel {
        view: Qt.resolvedUrl("LanguageSettings")
        panel: PanelLanguageSetting { typePanel: PanelType.Panel_LanguageSetting }
    }
}
