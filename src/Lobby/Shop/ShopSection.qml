import QtQuick
import Velk.App
import Velk.Shop

//! The packs of one currency under its name.
Column {
    id: section

    required property CategoryPanel category
    readonly property real cell: (width - 2 * Theme.gutter) / 3

    signal moreWanted

    //! Lets the cards that are shown come in.
    function appear() { entrance.restart() }

    visible: category.shownItems > 0
    spacing: 20

    ParallelAnimation {
        id: entrance
        NumberAnimation { target: grid; property: "opacity"; from: 0; to: 1; duration: 250 }
        NumberAnimation { target: grid; property: "scale"; from: 0.95; to: 1; duration: 250; easing.type: Easing.OutCubic }
    }
    Heading {
        width: parent.width
        text: section.category.name
        size: 44
        color: Theme.ivory
    }
    Grid {
        id: grid
        width: parent.width
        columns: 3
        columnSpacing: Theme.gutter
        rowSpacing: 36
        layoutDirection: Qt.RightToLeft

        Repeater {
            model: section.category.items
            ShopCard {
                required property ItemManager modelData
                required property int index
                visible: index < section.category.shownItems
                width: section.cell
                item: modelData
            }
        }
        Glass {
            objectName: "viewMore"
            visible: section.category.hasViewMoreButton
            width: section.cell
            height: 470
            radius: Theme.cardRadius
            Touch { onClicked: section.moreWanted() }
            Column {
                anchors.centerIn: parent
                spacing: 8
                IconButton {
                    anchors.horizontalCenter: parent.horizontalCenter
                    width: 120
                    height: 120
                    icon: "ui/forward"
                    description: "بیشتر"
                    style: Theme.Turquoise
                    onClicked: section.moreWanted()
                }
                Heading {
                    anchors.horizontalCenter: parent.horizontalCenter
                    text: "بیشتر"
                    size: Theme.sectionSize
                    color: Theme.ivory
                }
            }
        }
    }
}
