import QtQuick
import Velk.App
import Velk.Host

SceneObject {
    SceneObject {
        PopupManager {
            context: PopupContext {
                allowMultipleDialogs: true
                dialogTemplate: Component { DialogView {} }
            }
        }
    }
}
