import QtQuick
import Velk.App
import Velk.DevTools
import Velk.Host

//! Deletes what is stored on the device, and starts the app's scenes anew.
SceneObject {
    anchors.fill: parent

    DataConfigEditUi { id: stored }
    VelkConfigPanel { id: start }

    Column {
        x: Theme.margin
        y: 16
        width: parent.width - 2 * x
        spacing: Theme.gutter
        Repeater {
            model: [
                { text: "Delete the stored user", style: Theme.Night, run: stored.ClearUserDataButtonClick },
                { text: "Delete the stored login", style: Theme.Night, run: stored.clearUserLoginDataButtonClick },
                { text: "Delete all stored data", style: Theme.Red, run: stored.ClearAllDataButtonClick },
                { text: "Start again, with the log", style: Theme.Green, run: start.VelkStartButtonClick }
            ]
            delegate: Button {
                required property var modelData
                objectName: modelData.text
                width: parent.width
                style: modelData.style
                text: modelData.text
                onClicked: modelData.run()
            }
        }
    }
}
