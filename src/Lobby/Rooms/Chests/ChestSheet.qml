pragma ComponentBehavior: Bound
import QtQuick
import Velk.App
import Velk.Rooms

//! The cards of a chest panel, above the screen that owns it: see ChestPanels.h.
Sheet {
    id: sheet

    required property ChestPanel panel

    open: panel.isOpen
    bodyHeight: Math.min(170 + list.contentHeight + 48, height - 220)
    onClosed: panel.ChestChoicePanelBackgroundButtonClick()

    Heading {
        anchors { right: parent.right; rightMargin: 48 }
        y: 52
        text: sheet.panel.title
    }
    ListView {
        id: list
        anchors { fill: parent; topMargin: 160 }
        bottomMargin: 48
        spacing: 24
        clip: contentHeight + bottomMargin > height
        boundsBehavior: Flickable.StopAtBounds
        model: sheet.panel.cards
        // All are measured for the sheet's height
        cacheBuffer: 4000
        delegate: ChestCard {
            required property var modelData
            objectName: "chest" + modelData.id
            x: 40
            width: ListView.view.width - 2 * x
            chest: modelData
            choosable: sheet.panel.isChoice
            onClicked: sheet.panel.ChestItemButtonClick(chest.id)
        }
        Label {
            anchors.centerIn: parent
            visible: list.count === 0
            text: "برای این بازی صندوقی نیست"
            color: Theme.inkSoft
        }
    }
}
