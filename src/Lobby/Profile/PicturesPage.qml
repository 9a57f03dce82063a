import QtQuick
import Velk.App
import Velk.Profile

//! The profile pictures: the one touched last is shown large, and the button below takes or buys it.
Item {
    id: page

    required property UserProfilePicChoicePanel panel
    readonly property ProfilePicturesListView gallery: panel.gallery
    readonly property var chosen: gallery.tiles.find(tile => tile.id === gallery.selectedId)

    Ground { anchors.fill: parent }
    MouseArea { anchors.fill: parent }
    GridView {
        id: grid
        anchors { fill: parent; leftMargin: Theme.margin - 12; rightMargin: Theme.margin - 12; topMargin: 480 }
        cellWidth: width / 3
        cellHeight: 380
        topMargin: 32
        bottomMargin: 300
        LayoutMirroring.enabled: true
        visible: !page.gallery.controller.isUnavailable
        model: page.gallery.tiles
        delegate: Item {
            id: cell
            required property var modelData
            width: grid.cellWidth
            height: grid.cellHeight
            PictureTile {
                objectName: "picture" + cell.modelData.id
                x: 12
                width: parent.width - 24
                name: cell.modelData.name
                user: cell.modelData.user
                owned: cell.modelData.owned
                equipped: cell.modelData.equipped
                chosen: cell.modelData.id === page.gallery.selectedId
                price: cell.modelData.price
                priceIcon: cell.modelData.isGem ? "currency/gem" : "currency/coin"
                onClicked: page.gallery.select(cell.modelData.id)
            }
        }
    }
    Column {
        visible: page.gallery.controller.isUnavailable || page.gallery.controller.isEmpty
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.verticalCenter; verticalCenterOffset: 240 }
        spacing: 32
        Picture { width: 220; height: 220; anchors.horizontalCenter: parent.horizontalCenter; source: "ui/profile"; tint: Theme.lilac; opacity: 0.4 }
        Label {
            text: page.gallery.controller.isUnavailable ? "تصویرها نیامدند. بعداً دوباره سر بزن" : "هنوز تصویری نیست"
            color: Theme.lilac
        }
    }
    Surface {
        objectName: "picturesLoading"
        visible: page.gallery.controller.isBusy
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.verticalCenter; verticalCenterOffset: 140 }
        width: 168
        height: 168
        radius: 84
        color: Theme.night900
        border: 5
        borderColor: Theme.saffron
        Picture {
            anchors.centerIn: parent
            width: 92
            height: 92
            source: "ui/refresh"
            tint: Theme.saffronLight
            RotationAnimation on rotation { running: page.gallery.controller.isBusy; from: 0; to: 360; duration: 1000; loops: Animation.Infinite }
        }
    }
    // The preview stays while the pictures scroll below it
    Surface {
        y: -radius
        width: parent.width
        height: 480 + radius
        radius: Theme.dialogRadius
        topColor: Theme.night600
        color: Theme.night700
        edge: 5
        edgeColor: Theme.night500
        elevation: 1
    }
    Item {
        width: parent.width
        height: 475
        clip: true
        Picture { width: 640; height: 640; x: (parent.width - width) / 2; y: -60; source: "parts/glow-saffron"; opacity: 0.7 }
    }
    Avatar {
        width: 280
        anchors.horizontalCenter: parent.horizontalCenter
        y: 60
        user: page.gallery.preview
    }
    Label {
        width: parent.width
        y: 402 - height / 2
        text: page.gallery.userName
        size: Theme.sectionSize
        bold: true
        color: Theme.ivory
        horizontalAlignment: Text.AlignHCenter
    }
    IconButton {
        objectName: "closePictures"
        x: parent.width - width - Theme.margin
        y: 32
        icon: "ui/close"
        onClicked: page.panel.CloseButtonClick()
    }
    Chip { x: Theme.margin; y: 48; icon: "ui/profile"; text: page.gallery.countText; size: Theme.secondarySize }

    Rectangle {
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
        height: 300
        gradient: Gradient {
            GradientStop { position: 0; color: "#0014122B" }
            GradientStop { position: 0.4; color: Theme.night900 }
        }
    }
    Button {
        objectName: "takePicture"
        x: Theme.margin
        y: parent.height - height - 40
        width: parent.width - 2 * Theme.margin
        height: 164
        text: page.chosen?.owned ?? true ? "انتخاب" : "خرید و انتخاب"
        style: Theme.Green
        size: Theme.buttonSize
        price: page.chosen?.price ?? ""
        priceIcon: page.chosen?.isGem ? "currency/gem" : "currency/coin"
        enabled: page.gallery.canConfirm
        onClicked: page.gallery.confirm()
    }
}
