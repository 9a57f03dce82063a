import QtQuick
import Velk.App
import Velk.Host
import Velk.Support

//! The three steps of a report, on a sheet.
Sheet {
    id: sheet

    required property ReportBugPanel panel
    readonly property int step: panel.step

    open: panel.isOpen
    icon: panel.gameIcon
    bodyHeight: Math.min(1480, height - 120)
    onClosed: panel.HidePanel()

    component Page: Item {
        required property int place
        readonly property int distance: place - sheet.step
        width: parent.width
        height: parent.height
        // The next one comes from the left
        x: -distance * width
        visible: Math.abs(x) < width
        Behavior on x { NumberAnimation { duration: 250; easing.type: Easing.InOutCubic } }
    }

    BackHandler {
        order: -500
        enabled: sheet.panel.isOpen && !sheet.panel.isSending
        onBack: sheet.panel.previous()
    }
    Item {
        id: head
        readonly property real edge: sheet.icon ? 396 : 56
        width: parent.width
        height: 250
        Heading { anchors { right: parent.right; rightMargin: head.edge } y: 44; text: "گزارش مشکل"; size: 60 }
        Label {
            visible: sheet.step < 2
            anchors { right: parent.right; rightMargin: head.edge }
            y: 160
            text: sheet.step === 0 ? "مشکل در کدام بازی بود؟" : "چه مشکلی بود؟"
            size: Theme.sectionSize
            color: Theme.inkSoft
        }
        Chip {
            visible: sheet.step === 2
            anchors { right: parent.right; rightMargin: head.edge }
            y: 154
            implicitHeight: 76
            onIvory: true
            icon: "ui/bug"
            maximumWidth: head.width - head.edge - steps.x - steps.width - 12
            text: sheet.panel.category
        }
        Row {
            id: steps
            x: 48
            y: 186
            layoutDirection: Qt.RightToLeft
            spacing: 8
            Repeater {
                model: 3
                delegate: Surface {
                    required property int index
                    width: index === sheet.step ? 72 : 24
                    height: 24
                    radius: 12
                    color: index <= sheet.step ? Theme.turquoise : Theme.ivoryShade
                }
            }
        }
    }
    Item {
        anchors { left: parent.left; right: parent.right; top: head.bottom; bottom: parent.bottom }
        clip: true

        Page {
            place: 0
            Flickable {
                anchors.fill: parent
                contentHeight: grid.height + 56
                clip: true
                Grid {
                    id: grid
                    readonly property real cell: (parent.width - 80 - 2 * columnSpacing) / columns
                    x: 40
                    y: 16
                    layoutDirection: Qt.RightToLeft
                    columns: 3
                    rowSpacing: 20
                    columnSpacing: 20
                    Repeater {
                        model: sheet.panel.games
                        delegate: IvoryCard {
                            id: game
                            required property var modelData
                            objectName: "reportGame" + modelData.id
                            width: grid.cell
                            height: 364
                            elevation: 1
                            ServerPicture { anchors.horizontalCenter: parent.horizontalCenter; y: 24; width: 236; height: 236; source: game.modelData.picture; path: game.modelData.icon }
                            Heading { width: parent.width - 24; x: 12; y: 258; text: game.modelData.name; size: Theme.sectionSize; horizontalAlignment: Text.AlignHCenter }
                            Touch { onClicked: sheet.panel.ReportBugCategoryButtonClick(game.modelData.id) }
                        }
                    }
                }
            }
        }
        Page {
            place: 1
            ListView {
                anchors { fill: parent; bottomMargin: 230 }
                topMargin: 32
                bottomMargin: 16
                clip: true
                spacing: 20
                model: sheet.panel.categories
                delegate: IvoryCard {
                    id: row
                    required property var modelData
                    objectName: "reportCategory" + modelData.id
                    x: 40
                    width: ListView.view.width - 2 * x
                    height: 132
                    radius: 40
                    edge: 10
                    elevation: 1
                    color: Theme.cardWhite
                    topColor: Theme.cardWhite
                    Label { anchors { right: parent.right; rightMargin: 40; left: arrow.right; leftMargin: 20; verticalCenter: parent.verticalCenter; verticalCenterOffset: -5 } text: row.modelData.text; size: 42; bold: true }
                    Picture { id: arrow; x: 36; anchors { verticalCenter: parent.verticalCenter; verticalCenterOffset: -5 } width: 52; height: 52; source: "ui/forward"; tint: Theme.inkSoft }
                    Touch { onClicked: sheet.panel.ReportBugCategoryDescriptionButtonClick(row.modelData.id) }
                }
            }
            Button { objectName: "reportToGames"; x: 40; anchors { bottom: parent.bottom; bottomMargin: 60 } width: parent.width - 80; height: 148; style: Theme.Purple; text: "قبلی"; onClicked: sheet.panel.previous() }
        }
        Page {
            place: 2
            ReportForm {
                anchors { fill: parent; bottomMargin: 60 }
                description: sheet.panel.descriptionInputField
                contact: sheet.panel.contactInputField
                isSending: sheet.panel.isSending
                onDescriptionChanged: sheet.panel.descriptionInputField = description
                onContactChanged: sheet.panel.contactInputField = contact
                onSent: sheet.panel.CenterPanel03DescriptionSendButtonClick()
                onWentBack: sheet.panel.previous()
            }
        }
    }
}
