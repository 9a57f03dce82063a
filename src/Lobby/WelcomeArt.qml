import QtQuick
import Velk.App

//! The gate with its cards and dice, behind everything that happens before the main menu.
Item {
    id: art

    readonly property real middle: width / 2

    Rectangle {
        anchors.fill: parent
        color: Theme.night800
    }
    Picture {
        anchors.fill: parent
        source: "parts/iwan"
        crop: true
    }
    Picture {
        width: 640
        height: 640
        x: art.middle - width / 2
        y: 450
        source: "parts/medallion"
    }

    component Card: Picture {
        width: 276
        height: 386
    }
    Card { x: art.middle - 290; y: 540; rotation: -16; source: "cards/spades-K" }
    Card { x: art.middle + 14; y: 540; rotation: 16; source: "cards/diamonds-Q" }
    Card { x: art.middle - 138; y: 500; source: "cards/hearts-A" }
    Picture { x: art.middle - 200; y: 890; width: 160; height: 160; rotation: -12; source: "dice/ivory-6" }
    Picture { x: art.middle + 46; y: 895; width: 160; height: 160; rotation: 12; source: "dice/ivory-5" }

    Heading {
        width: parent.width - 160
        x: 80
        y: 1180
        horizontalAlignment: Text.AlignHCenter
        size: Theme.displaySize
        text: "دور هم، بازی کنیم"
        color: "white"
    }
    Label {
        width: parent.width - 160
        x: 80
        y: 1315
        horizontalAlignment: Text.AlignHCenter
        text: "ده بازی ایرانی و رومیزی، آنلاین و آفلاین"
        color: Theme.saffronLight
    }
}
