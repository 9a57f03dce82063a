import QtQuick
import Velk.App
import Velk.Host

//! A table without a game.
SceneObject {
    EmptyTable { id: table }

    ScreenCanvas {
        Ground { anchors.fill: parent }
        Header {
            title: "میز خالی"
            onBack: table.leave()
        }
        Picture {
            width: 620
            height: 620
            anchors.centerIn: parent
            source: "parts/medallion"
            opacity: 0.6
        }
        Label {
            anchors.centerIn: parent
            width: 700
            horizontalAlignment: Text.AlignHCenter
            text: "هنوز بازی‌ای روی این میز نیست"
            color: Theme.lilac
        }
    }
}
