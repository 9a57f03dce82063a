import QtQuick
import Velk.App
import Velk.Host
import Velk.Rooms
import Velk.Voice

//! The base scene: the app root with its services, and the lobby's panels.
SceneObject {
    SceneObject {
        id: camera
        objectName: "Main Camera"
    }

    SceneObject {
        id: lobby
        objectName: "Lobby UI"
        anchors.fill: parent

        // Later panels lie above the earlier ones
        ScreenCanvas {
            LobbyPanel {
                id: loading
                view: "Startup/LoadingPage"
                panel: PanelFirstLoadingLoadGameData { typePanel: PanelType.PanelFirstLoading10 }
            }
            LobbyPanel {
                id: firstLogin
                view: "Login/FirstLogin"
                panel: PanelFirstPanel { typePanel: PanelType.PanelLogin11 }
            }
            LobbyPanel {
                id: codeRequest
                view: "Login/CodeRequest"
                panel: OtpPanel { typePanel: PanelType.PanelGetOtpCode12 }
            }
            LobbyPanel {
                id: codeEntry
                view: "Login/CodeEntry"
                panel: VerifyOtpCode { typePanel: PanelType.PanelVerifyOtp14 }
            }
            LobbyPanel {
                id: guestLogin
                view: "Login/GuestLogin"
                panel: PanelGuest { typePanel: PanelType.PanelGuest15 }
            }
            LobbyPanel {
                id: privacy
                view: "Login/Privacy"
                panel: PanelPrivacyAndSecurity { typePanel: PanelType.PanelPrivacyAndSecurity13 }
            }
            LobbyPanel {
                id: mainMenu
                view: "Menu/MainMenu"
                panel: MainMenuPanel { typePanel: PanelType.PanelMainMenu20 }
            }
            LobbyPanel {
                id: settings
                view: "Settings/Settings"
                panel: PanelSettingApplication { typePanel: PanelType.Panel_Setting }
            }
            LobbyPanel {
                id: soundSettings
                view: "Settings/SoundSettings"
                panel: PanelSoundSetting {}
            }
            LobbyPanel {
                id: languageSettings
                view: "Settings/LanguageSettings"
                panel: PanelLanguageSetting { typePanel: PanelType.Panel_LanguageSetting }
            }
            LobbyPanel {
                id: gameInfo
                view: "Menu/GameInfo"
                panel: PanelGameInfo { typePanel: PanelType.PanelGameInfo21 }
            }
            LobbyPanel {
                id: rateUs
                view: "Menu/RateUs"
                panel: RateUsPopup { typePanel: PanelType.PopupRateUs23 }
            }
            RoomPanels { id: rooms }
        }
    }

    SceneObject {
        objectName: "App"

        AnalyticsManager { enableMetabase: true }
        MobileFrameRateController {}
        PrintUniqueId {}
        SocketBootstrap {}
        NetworkConnectionCheck {}
        UiManager {
            id: panels
            panels: [loading.panel, firstLogin.panel, codeRequest.panel, codeEntry.panel, guestLogin.panel, privacy.panel,
                mainMenu.panel, settings.panel, soundSettings.panel, languageSettings.panel, gameInfo.panel, rateUs.panel].concat(rooms.panels)
            firstShowingPanel: PanelType.PanelFirstLoading10
        }
        VelkManager {
            id: root
            uiManager: panels
            soundManager: sounds
            uiRootObject: lobby
            mainCamera: camera
        }
    }

    SceneObject {
        objectName: "Sound"

        SoundManager {
            id: sounds
            shuffle: false
        }
    }

    SceneObject {
        objectName: "Voice"

        MediaStreamController {}
    }

    Loader {
        anchors.fill: parent
        active: root?.startFailed ?? false
        sourceComponent: StartFailedPage {}
    }

    ConnectionStatus {}
    CurrencyFlights {
        coinCounter: mainMenu.panel.coinCounter
        diamondCounter: mainMenu.panel.gemCounter
        ticketCounter: mainMenu.panel.ticketCounter
    }
    DeveloperScreens {}
    Popups {}
    LogConsole {}
}
