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
    Art {
        anchors.fill: parent
        source: "parts/iwan"
        crop: true
    }
    // night falls over the city, so that text and buttons stand on a calm ground
    Rectangle {
        anchors.fill: parent
        gradient: Gradient {
            GradientStop { position: 0.5; color: "transparent" }
            GradientStop { position: 0.78; color: Theme.night900 }
        }
    }

    // Drawn while the page is on already: it all takes a few frames
    component Art: Picture { later: true }
    component Card: Art {
        antialiasing: true
        width: 276
        height: 386
    }

    Item {
        // Rises on short screens, where there are buttons below, and keeps the middle of tall ones
        y: (art.height - 1920) * (art.height < 1920 ? 1 : 0.5)
        width: parent.width

        Art {
            width: 640
            height: 640
            x: art.middle - width / 2
            y: 450
            source: "parts/medallion"
        }

        Card { x: art.middle - 290; y: 540; rotation: -16; source: "cards/spades-K" }
        Card { x: art.middle + 14; y: 540; rotation: 16; source: "cards/diamonds-Q" }
        Card { x: art.middle - 138; y: 500; source: "cards/hearts-A" }
        Art { x: art.middle - 200; y: 890; width: 172; height: 172; antialiasing: true; rotation: -12; source: "dice/ivory-6" }
        Art { x: art.middle + 46; y: 895; width: 172; height: 172; antialiasing: true; rotation: 12; source: "dice/ivory-5" }

        Heading {
            width: parent.width - 160
            x: 80
            y: 1180
            horizontalAlignment: Text.AlignHCenter
            size: 80
            text: "دور هم بازی کنیم"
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
}
