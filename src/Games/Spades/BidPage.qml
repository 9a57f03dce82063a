import QtQuick
import Velk.App
import Velk.Spades

//! How many tricks will it be? Shown while the user is asked.
Item {
    id: page

    required property SpadesCommitment bids

    visible: bids.panel
    width: 1080
    height: 1920

    Heading {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 590
        text: "چند دست می‌بری؟"
        color: Theme.ivory
    }
    Flow {
        x: 148
        y: 716
        width: 784
        spacing: 16
        layoutDirection: Qt.RightToLeft
        Repeater {
            model: 14
            Button {
                required property int index
                objectName: "bid" + index
                width: index < 10 ? 144 : 184
                height: 128
                style: Theme.Ivory
                text: index
                size: 60
                onClicked: page.bids.playerbid(index)
            }
        }
    }
}
