import QtQuick
import Velk.App
import Velk.Host

SceneObject {
    anchors.fill: parent

    Rectangle {
        anchors.fill: parent
        color: Theme.scrim
        TouchBlocker { anchors.fill: parent }
    }
    Column {
        anchors.centerIn: parent
        width: parent.width - 4 * Theme.margin
        spacing: 48

        Item {
            anchors.horizontalCenter: parent.horizontalCenter
            width: 260
            height: 260

            Picture {
                anchors.centerIn: parent
                width: 150
                height: 150
                source: "parts/medallion"
            }
            Item {
                id: spinner
                anchors.fill: parent

                // A comet: the head leads clockwise, the tail fades
                Repeater {
                    model: 14
                    delegate: Rectangle {
                        required property int index
                        readonly property real angle: -index * Math.PI / 9
                        width: 30 - index * 1.4
                        height: width
                        radius: width / 2
                        x: 130 + 112 * Math.cos(angle) - width / 2
                        y: 130 + 112 * Math.sin(angle) - height / 2
                        color: Theme.saffron
                        opacity: 1 - index / 15
                    }
                }
            }
        }
        NumberLabel {
            width: parent.width
            value: popup.message
            color: "white"
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
            maximumLineCount: 4
        }
        Button {
            visible: popup.cancellable
            anchors.horizontalCenter: parent.horizontalCenter
            width: 380
            height: 128
            style: Theme.Red
            text: "لغو"
            onClicked: popup.tapCancel()
        }
    }

    LoadingPopup {
        id: popup
        spinnerRect: spinner
        closeOnBackgroundClick: false
    }
}
