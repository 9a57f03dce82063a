import QtQuick
import Velk.App
import Velk.Host
import Velk.Main

//! The base scene: the app root with its services, and the lobby with the panels that the features bring.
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
            FeatureParts {
                place: FeatureParts.Panels
                anchors.fill: parent
            }
            FeatureParts {
                place: FeatureParts.AbovePanels
                anchors.fill: parent
            }
        }
    }

    SceneObject {
        objectName: "App"

        AnalyticsManager { enableMetabase: true }
        MobileFrameRateController {}
        PrintUniqueId {}
        ScreenshotHandler {}
        SocketBootstrap { id: socketBootstrap }
        ConnectionNotices { socket: socketBootstrap }
        NetworkConnectionCheck {}
        UiManager {
            id: panels
            firstShowingPanel: PanelType.PanelFirstLoading10
            lockPanel: inputLock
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

    FeatureParts {
        place: FeatureParts.Services
        anchors.fill: parent
    }

    SceneObject {
        id: inputLock
        objectName: "Input lock"
        active: false
        anchors.fill: parent
        TouchBlocker { anchors.fill: parent }
    }

    Loader {
        anchors.fill: parent
        active: root?.startFailed ?? false
        sourceComponent: StartFailedPage {}
    }

    ConnectionStatus {}
    Popups {}

    SceneObject {
        objectName: "Above scenes"
        anchors.fill: parent

        AboveAllScenes {}
        FeatureParts {
            place: FeatureParts.AboveScenes
            anchors.fill: parent
        }
        CurrencyFlights {
            coinCounter: panels?.mainMenu?.coinCounter ?? null
            diamondCounter: panels?.mainMenu?.gemCounter ?? null
            ticketCounter: panels?.mainMenu?.ticketCounter ?? null
        }
        LogConsole {}
    }
}
