import QtQuick
import Velk.App
import Velk.Host
import Velk.Mafia

//! The carpet between the seats, with two candles.
SceneObject {
    id: carpet

    property bool night: false

    component Candle: Item {
        property alias glow: glow
        x: 280
        Picture {
            id: glow
            anchors { centerIn: parent; verticalCenterOffset: 60 }
            width: carpet.night ? 620 : 420
            height: width
            source: "parts/glow-saffron"
            opacity: carpet.night ? 1 : 0.7
        }
        Picture {
            x: -80
            width: 160
            height: 240
            source: "mafia/candle"
        }
    }

    width: 560
    height: 1180

    MafiaUICandleFlicker {
        topGlow: top.glow
        downGlow: down.glow
    }
    Picture {
        anchors.fill: parent
        source: "mafia/rug"
        opacity: carpet.night ? 0.75 : 1
    }
    Candle { id: top; y: 54 }
    Candle { id: down; y: 864 }
}
