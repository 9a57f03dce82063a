import QtQuick
import Velk.App
import Velk.Rooms

//! Rooms below each other, or kind words in their place.
ListView {
    id: list

    required property RoomItemList rooms
    //! Whether the server has said which rooms there are.
    required property bool isLoaded
    required property bool isOnline
    required property string emptyIcon
    required property string emptyTitle
    required property string emptyText

    model: rooms
    spacing: Theme.gutter
    topMargin: 8
    bottomMargin: 32
    clip: true
    boundsBehavior: Flickable.DragOverBounds
    delegate: RoomCard {
        required property int index
        width: ListView.view.width
        onClicked: list.rooms.RoomItemButtonClick(index)
    }

    Loader {
        active: list.rooms.count === 0
        width: list.width
        height: list.height
        sourceComponent: Item {
            Column {
                visible: !list.isLoaded
                anchors.centerIn: parent
                width: parent.width - 64
                spacing: 32
                Picture {
                    visible: !list.isOnline
                    anchors.horizontalCenter: parent.horizontalCenter
                    width: 220
                    height: 220
                    source: "ui/wifi-off"
                    tint: Theme.lilac
                    opacity: 0.5
                }
                Label {
                    width: parent.width
                    text: list.isOnline ? "داریم فهرست را می‌گیریم…" : "به سرور وصل نیستیم. با برگشتن اتصال، اتاق‌ها را می‌آوریم."
                    color: Theme.lilac
                    horizontalAlignment: Text.AlignHCenter
                    wrapMode: Text.Wrap
                }
            }
            Column {
                visible: list.isLoaded
                anchors.centerIn: parent
                width: Math.min(800, parent.width - 64)
                spacing: 20
                Item {
                    anchors.horizontalCenter: parent.horizontalCenter
                    width: 300
                    height: 300
                    Picture { anchors.centerIn: parent; width: 560; height: 560; source: "parts/glow-turquoise"; opacity: 0.6 }
                    Picture { anchors.fill: parent; source: "parts/star-seal" }
                    Picture { anchors.centerIn: parent; width: 132; height: 132; source: list.emptyIcon; tint: "white" }
                }
                Heading {
                    width: parent.width
                    text: list.emptyTitle
                    size: Theme.pageTitleSize
                    color: Theme.ivory
                    horizontalAlignment: Text.AlignHCenter
                    wrapMode: Text.Wrap
                }
                Label {
                    width: parent.width
                    text: list.emptyText
                    color: Theme.lilac
                    horizontalAlignment: Text.AlignHCenter
                    wrapMode: Text.Wrap
                }
            }
        }
    }
}
