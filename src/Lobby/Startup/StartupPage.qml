import QtQuick
import Velk.App
import Velk.Startup

//! How far the start is, under the welcome.
Item {
    id: page

    required property PanelFirstLoadingLoadGameData panel

    WelcomeArt { anchors.fill: parent }
    Item {
        id: foot
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 100; bottomMargin: 60 }
        height: 330

        NumberLabel {
            anchors { left: percent.right; right: parent.right; leftMargin: 24 }
            value: page.panel.status
            bold: false
            size: 34
            color: Theme.ivory
        }
        NumberLabel {
            id: percent
            value: Math.round(bar.value * 100) + "٪"
            size: 34
            color: Theme.saffronLight
        }
        ProgressBar {
            id: bar
            width: parent.width
            y: 62
            value: page.panel.progress / 40
            Behavior on value { NumberAnimation { duration: 200; easing.type: Easing.OutCubic } }
        }
        Label {
            visible: page.panel.isSlow
            width: parent.width
            y: 140
            text: "سرور دیر پاسخ می‌دهد؛ هنوز منتظریم…"
            size: Theme.secondarySize
            color: Theme.saffronLight
            horizontalAlignment: Text.AlignHCenter
        }
        NumberLabel {
            anchors { bottom: parent.bottom; horizontalCenter: parent.horizontalCenter }
            value: page.panel.version
            bold: false
            size: Theme.captionSize
            color: Theme.lilac
        }
    }
}
