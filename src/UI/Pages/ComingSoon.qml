import QtQuick
import Velk.App

//! In the place of a page that is still to be made.
Item {
    id: page

    required property string icon
    required property string title
    property string text: "داریم این بخش را می‌سازیم. به‌زودی همین‌جا می‌بینی‌اش."

    Column {
        anchors { centerIn: parent; verticalCenterOffset: -40 }
        width: Math.min(800, parent.width - 128)
        spacing: 24

        Item {
            anchors.horizontalCenter: parent.horizontalCenter
            width: 340
            height: 340
            Picture {
                anchors.centerIn: parent
                width: 640
                height: 640
                source: "parts/glow-turquoise"
                opacity: 0.6
            }
            Picture {
                anchors.fill: parent
                source: "parts/star-seal"
            }
            Picture {
                anchors.centerIn: parent
                width: 150
                height: 150
                source: page.icon
                tint: "white"
            }
        }
        Heading {
            width: parent.width
            text: page.title
            color: Theme.ivory
            horizontalAlignment: Text.AlignHCenter
        }
        Label {
            width: parent.width
            text: page.text
            color: Theme.lilac
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
        }
    }
}
