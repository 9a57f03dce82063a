import QtQuick
import Velk.App
import Velk.Host
import Velk.Rewards

//! Takes the place of an ad's video where there is no ad network.
Item {
    id: ad

    required property TestAdNetwork ads

    TouchBlocker { anchors.fill: parent }
    Rectangle { anchors.fill: parent; color: Theme.night950 }
    Column {
        anchors.centerIn: parent
        width: parent.width - 128
        spacing: 40

        Item {
            anchors.horizontalCenter: parent.horizontalCenter
            width: 360
            height: 360
            Picture { anchors.centerIn: parent; width: 760; height: 760; source: "parts/glow-violet"; opacity: 0.7 }
            Picture { anchors.fill: parent; source: "parts/star-seal" }
            Picture { anchors.centerIn: parent; width: 150; height: 150; source: "ui/video"; tint: "white" }
        }
        Heading {
            width: parent.width
            text: "تبلیغ آزمایشی"
            color: Theme.ivory
            horizontalAlignment: Text.AlignHCenter
        }
        Label {
            width: parent.width
            text: "اینجا ویدیوی تبلیغ پخش می‌شود. اگر زودتر ببندی، جایزه‌ای ندارد."
            color: Theme.lilac
            wrapMode: Text.Wrap
            horizontalAlignment: Text.AlignHCenter
        }
        ProgressBar {
            id: bar
            width: parent.width
            value: 0
            NumberAnimation on value { from: 0; to: 1; duration: 5000 }
        }
        NumberLabel {
            width: parent.width
            value: ad.ads.secondsLeft
            size: Theme.displaySize
            color: Theme.saffronLight
            horizontalAlignment: Text.AlignHCenter
        }
    }
    IconButton {
        objectName: "closeAd"
        x: Theme.margin
        y: 32
        icon: "ui/close"
        description: "بستن"
        onClicked: ad.ads.close()
    }
}
