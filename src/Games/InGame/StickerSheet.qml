import QtQuick
import Velk.App
import Velk.Kit

//! The stickers that can be thrown.
TableSheet {
    id: sheet

    required property StickerSystem system

    open: system.open
    bodyHeight: 780
    onClosed: system.CloseButtonClick()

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
