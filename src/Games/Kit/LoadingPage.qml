import QtQuick
import Velk.App
import Velk.Host
import Velk.Kit

//! Covers a table until it is ready. The game's loading component lies in it.
SceneObject {
    id: page

    required property GameLoading loading
    //! The game's own picture, until the server's icon is there.
    required property string picture
    //! How far it is, in words; empty where the bar says enough.
    property alias progress: progressText.text
    //! Something to read meanwhile, one after the other.
    property alias tips: reading.tips

    objectName: "LoadingPanel"
    anchors.fill: parent

    GamesLoadingTipSystem { id: reading }
    Ground { anchors.fill: parent }
    MouseArea { anchors.fill: parent }
    Picture {
        anchors.centerIn: icon
        width: 900
        height: 900
        source: "parts/glow-saffron"
        opacity: 0.7
    }
    Picture {
        id: icon
        anchors { horizontalCenter: parent.horizontalCenter; bottom: bar.top; bottomMargin: 180 }
        width: 460
        height: 460
        radius: 80
        source: page.loading.icon || page.picture
    }
    ProgressBar {
        id: bar
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.verticalCenter; verticalCenterOffset: 300 }
        width: 720
        value: page.loading.value / page.loading.maximum
    }
    Label {
        id: progressText
        anchors { top: bar.bottom; topMargin: 20; horizontalCenter: parent.horizontalCenter }
        color: Theme.lilac
    }
    Label {
        id: tipText
        objectName: "tip"
        text: reading.tip
        anchors { top: progressText.text ? progressText.bottom : bar.bottom; topMargin: 40; horizontalCenter: parent.horizontalCenter }
        width: 860
        wrapMode: Text.Wrap
        horizontalAlignment: Text.AlignHCenter
        color: Theme.ivory
    }
}
