import QtQuick
import Velk.App
import Velk.Rewards

//! One prize on the ladder of videos.
Item {
    id: rung

    required property VideoAdsElement modelData
    required property int index
    property bool isBusy: false
    readonly property bool taken: modelData.standing === VideoAdsElement.Taken
    readonly property bool next: modelData.standing === VideoAdsElement.Next

    signal watch

    objectName: "video" + index
    TutorialHighlightTarget.targetID: next ? "videoAdsNext" : ""
    height: 212
    visible: modelData.isShown
    onVisibleChanged: if (visible) entrance.restart()
    Component.onCompleted: modelData.picture = prize
    NumberAnimation { id: entrance; target: rung; property: "opacity"; from: 0; to: 1; duration: 180 }

    Surface {
        id: station
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        width: 92
        height: 92
        radius: 46
        topColor: rung.taken ? "#97D45E" : rung.next ? "#FFCF5C" : Theme.night500
        color: rung.taken ? Theme.success : rung.next ? Theme.saffron : Theme.night600
        edge: 8
        edgeColor: rung.taken ? "#2F5A10" : rung.next ? Theme.saffronDeep : Theme.night800
        elevation: 1
        Picture {
            visible: rung.taken || rung.next
            anchors { centerIn: parent; verticalCenterOffset: -4 }
            width: 54
            height: 54
            source: rung.taken ? "ui/check" : "ui/forward"
            tint: rung.taken ? "white" : Theme.inkGold
        }
        NumberLabel {
            visible: !rung.taken && !rung.next
            anchors { centerIn: parent; verticalCenterOffset: -4 }
            value: rung.index + 1
            size: 40
            color: Theme.lilac
        }
    }
    Surface {
        visible: rung.next
        anchors { fill: card; margins: -10 }
        radius: 54
        color: Theme.saffron
        elevation: 2
    }
    Surface {
        id: card
        anchors { left: parent.left; right: station.left; top: parent.top; bottom: parent.bottom; rightMargin: 32; leftMargin: 10 }
        radius: Theme.rowRadius
        topColor: rung.next ? Theme.ivoryTop : Theme.night500
        color: rung.next ? Theme.ivoryLow : Theme.night600
        edge: 10
        edgeColor: rung.next ? Theme.ivoryEdge : Theme.night800
        elevation: rung.next ? 0 : 1
        opacity: rung.taken ? 0.85 : 1

        Picture {
            id: prize
            anchors { right: parent.right; rightMargin: 24; verticalCenter: parent.verticalCenter; verticalCenterOffset: -6 }
            width: 210
            height: 180
            source: PrizeArt.pack(rung.modelData.mainUnit, Number(rung.modelData.text))
        }
        NumberLabel {
            anchors { right: prize.left; rightMargin: 24; verticalCenter: prize.verticalCenter }
            value: rung.modelData.text ? "+" + rung.modelData.text : ""
            size: 60
            color: rung.next ? Theme.ink : Theme.ivory
        }
        Button {
            objectName: "watch"
            visible: rung.next
            enabled: !rung.isBusy
            anchors { left: parent.left; leftMargin: 28; verticalCenter: prize.verticalCenter }
            width: 290
            height: 128
            style: Theme.Orange
            icon: "ui/play"
            text: "تماشا"
            onClicked: rung.watch()
        }
        IconButton {
            visible: !rung.next && !rung.taken
            anchors { left: parent.left; leftMargin: 36; verticalCenter: prize.verticalCenter }
            enabled: false
            icon: "ui/lock"
        }
        Label {
            visible: rung.taken
            anchors { left: parent.left; leftMargin: 36; verticalCenter: prize.verticalCenter }
            text: "دریافت شد"
            bold: true
            color: "#B6E38F"
        }
    }
}
