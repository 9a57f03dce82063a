import QtQuick
import Velk.App
import Velk.Host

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

        ScreenCanvas {
            FirstPage {
                id: firstPage
                anchors.fill: parent
            }
        }
    }

    SceneObject {
        objectName: "App"

        AnalyticsManager { enableMetabase: true }
        MobileFrameRateController {}
        PrintUniqueId {}
        UiManager {
            id: panels
            panels: [firstPage.panel]
            firstShowingPanel: PanelType.PanelMainMenu20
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

    Loader {
        anchors.fill: parent
        active: root?.startFailed ?? false
        sourceComponent: StartFailedPage {}
    }

    CurrencyFlights {}
    DeveloperScreens {}
    Popups {}
    LogConsole {}
}
