import QtQuick
import Velk.App
import Velk.Rooms

//! Everybody in the room, as a sheet above it.
Sheet {
    id: sheet

    required property PresentListPanel panel
    // It rises each time it is shown, the first time too
    property bool ready: false

    bodyHeight: Math.min(170 + people.height + 64, height - 220)
    open: ready && panel.sceneObject.activeInScene
    Component.onCompleted: ready = true
    onClosed: panel.BackButtonClick()

    Heading {
        anchors { right: parent.right; rightMargin: 48 }
        y: 52
        text: "حاضران اتاق"
    }
    Flickable {
        anchors { fill: parent; topMargin: 160 }
        contentHeight: people.height + 64
        clip: contentHeight > height
        boundsBehavior: Flickable.StopAtBounds

        Column {
            id: people
            x: 40
            width: parent.width - 80
            spacing: 16
            Repeater {
                model: sheet.panel.people
                ListRow {
                    id: row

                    required property var modelData

                    width: people.width
                    name: modelData.name || "…"
                    detail: "امتیاز " + modelData.score
                    picture: Avatar { user: row.modelData.user }
                    action: Chip {
                        onIvory: true
                        icon: row.modelData.isSeated ? "ui/chair" : "ui/watch"
                        text: row.modelData.isSeated ? "بازیکن" : "تماشاگر"
                    }
                }
            }
        }
    }
}
