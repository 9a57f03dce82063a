import QtQuick
import Velk.App

//! The way to the daily reward.
Surface {
    id: gift

    signal chosen

    implicitHeight: 250
    radius: Theme.cardRadius
    topColor: "#EC5A6F"
    color: Theme.pomegranate
    edge: 12
    edgeColor: Theme.pomegranateDeep
    elevation: 2
    pattern: "#1AFFFFFF"

    Picture {
        width: 400
        height: 400
        x: 20
        y: -90
        source: "parts/glow-saffron"
        opacity: 0.7
    }
    Picture {
        width: 250
        height: 230
        x: 76
        y: -8
        source: "parts/chest"
    }
    Column {
        anchors { right: parent.right; rightMargin: 44; verticalCenter: parent.verticalCenter; verticalCenterOffset: -6 }
        spacing: 4
        Heading {
            anchors.right: parent.right
            text: "جایزه‌ی امروز"
            color: "white"
            size: 50
        }
        Button {
            objectName: "dailyReward"
            anchors.right: parent.right
            width: 300
            height: 108
            style: Theme.Yellow
            text: "بازش کن"
            onClicked: gift.chosen()
        }
    }
}
