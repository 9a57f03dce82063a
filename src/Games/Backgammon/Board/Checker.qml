import QtQuick
import Velk.App
import Velk.Backgammon
import Velk.Host

//! A checker: round on the board, on its edge in a tray.
SceneObject {
    id: checker

    readonly property bool isHome: nut.state === Backgamon.Win

    width: 70
    height: 70

    BackgamonNut { id: nut }
    Loader {
        active: nut.glow || nut.blueGlow
        anchors.centerIn: parent
        sourceComponent: Surface {
            width: checker.isHome ? 78 : 84
            height: checker.isHome ? 48 : 84
            radius: checker.isHome ? 16 : 42
            color: nut.glow ? Theme.saffron : Theme.sky
        }
    }
    Picture {
        visible: !checker.isHome
        anchors.fill: parent
        source: nut.isBlack ? "backgammon/checker-black" : "backgammon/checker-white"
    }
    Loader {
        active: checker.isHome
        anchors.centerIn: parent
        sourceComponent: Surface {
            width: 66
            height: 36
            radius: 10
            color: nut.isBlack ? "#3C3380" : "#FFF3D6"
            edge: 7
            edgeColor: nut.isBlack ? "#1E1B45" : Theme.ivoryEdge
        }
    }
}
