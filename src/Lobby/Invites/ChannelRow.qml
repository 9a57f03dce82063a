import QtQuick
import Velk.App
import Velk.Invites

//! One channel: what it is, what following it earns, and the way there.
IvoryCard {
    id: row

    required property var modelData
    required property int index
    required property SocialMediaRewardListView view
    readonly property bool done: modelData.claimed

    objectName: "channel" + modelData.id
    height: 212
    radius: Theme.rowRadius
    edge: 10
    elevation: 1
    topColor: done ? Theme.night500 : Theme.ivoryTop
    color: done ? Theme.night600 : Theme.ivoryLow
    edgeColor: done ? Theme.night800 : Theme.ivoryEdge
    Component.onCompleted: view.place(modelData.id, mark)
    SequentialAnimation on scale {
        PropertyAction { value: 0 }
        PauseAnimation { duration: 60 * Math.min(row.index, 12) }
        NumberAnimation { to: 1; duration: 350; easing.type: Easing.OutBack }
    }

    Item {
        id: mark
        anchors { right: parent.right; rightMargin: 28; verticalCenter: parent.verticalCenter; verticalCenterOffset: -4 }
        width: 148
        height: 156
        Picture { visible: row.modelData.isBuiltIn; anchors.fill: parent; source: visible ? row.modelData.icon : "" }
        ServerPicture { visible: !row.modelData.isBuiltIn; anchors.fill: parent; radius: 44; path: visible ? row.modelData.icon : "" }
    }
    Label {
        anchors { right: mark.left; rightMargin: 28; left: follow.right; leftMargin: 16 }
        y: 26
        text: row.modelData.name
        size: 42
        bold: true
        fontSizeMode: Text.HorizontalFit
        minimumPixelSize: Theme.captionSize
        color: row.done ? Theme.ivory : Theme.ink
    }
    Row {
        anchors { right: mark.left; rightMargin: 28 }
        y: 104
        layoutDirection: Qt.RightToLeft
        spacing: 12
        Picture {
            readonly property var currencies: ["coin", "coin", "gem", "ticket", "cup", "star", "spinner-ticket"]
            visible: row.modelData.reward
            width: 60
            height: 60
            source: row.done ? "ui/check" : "currency/" + (currencies[row.modelData.mainUnit] ?? "coin")
            tint: row.done ? "#B6E38F" : "transparent"
        }
        NumberLabel { height: 60; value: row.modelData.reward; size: row.done ? 34 : 46; color: row.done ? "#B6E38F" : "#9A5F06" }
        NumberLabel { visible: row.done; height: 60; value: row.modelData.date; bold: false; size: 28; color: Theme.lilac }
    }
    Button {
        id: follow
        objectName: "follow"
        anchors { left: parent.left; leftMargin: 28; verticalCenter: parent.verticalCenter; verticalCenterOffset: -4 }
        width: row.done ? 190 : 300
        height: row.done ? 108 : 128
        style: row.done ? Theme.Night : Theme.Blue
        text: row.done ? "دیدن" : "دنبال کن"
        enabled: row.view.followable.indexOf(row.modelData.id) >= 0
        onClicked: row.view.follow(row.modelData.id)
    }
}
