import QtQuick
import Velk.App
import Velk.Host

SceneObject {
    ScreenCanvas {
        Ground { anchors.fill: parent }
        Loader {
            anchors.fill: parent
            source: "qrc:/qt/qml/Velk/DevTools/PopupBench/PopupBench.qml"
        }
    }
    Popups {}
}
