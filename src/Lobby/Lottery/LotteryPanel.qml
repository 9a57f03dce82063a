import QtQuick
import Velk.Host
import Velk.Lottery

//! The panel of the lotteries, over the menu. Its view is made when it is first opened.
SceneObject {
    id: panel

    objectName: "LotteryPanel"
    active: false
    anchors.fill: parent

    LotteryEventController { id: lottery }
    LotteryPanelTabs {
        id: panelTabs
        lotteryEvent: lottery
    }
    Loader {
        readonly property bool wanted: panel.activeInScene

        anchors.fill: parent
        onWantedChanged: if (wanted && !item) setSource("LotteryView.qml", { lottery: lottery, tabs: panelTabs })
    }
}
