import QtQuick
import Velk.App
import Velk.Host

SceneObject {
    ScreenCanvas {
        Ground { anchors.fill: parent }
        Loader {
            anchors.fill: parent
            source: "qrc:/qt/qml/Velk/DevTools/CurrencyFlights/CurrencyBench.qml"
        }
    }
    CurrencyFlights {}
    Popups {}
}
