import QtQuick
import Velk.App

//! The stickers that can be thrown.
Item {
    id: sheet

    required property StickerSystem system

    anchors.fill: parent
    visible: system.open

    MouseArea {
        anchors.fill: parent
        onClicked: sheet.system.CloseButtonClick()
    }
    Surface {
        id: body
        width: parent.width
        height: 780 + radius
        anchors { bottom: parent.bottom; bottomMargin: -radius }
        radius: Theme.dialogRadius
        topColor: Theme.night700
        color: Theme.night800
        lip: 5
        edgeColor: Theme.night500
        elevation: 3

        MouseArea { anchors.fill: parent }
        IconButton {
            x: 36
            y: -36
            icon: "ui/close"
            style: Theme.Red
            onClicked: sheet.system.CloseButtonClick()
        }
        Grid {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 72
            columns: 4
            spacing: 24
            layoutDirection: Qt.RightToLeft
            Repeater {
                model: sheet.system.pictures
                Picture {
                    required property string modelData
                    required property int index
                    objectName: "sticker" + index
                    width: 208
                    height: 208
                    source: modelData
                    Touch { onClicked: sheet.system.StickerButtonClick(parent.index) }
                }
            }
        }
    }
}
