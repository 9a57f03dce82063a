import QtQuick
import Velk.App
import Velk.Shop

//! A pack in its section.
IvoryCard {
    id: card

    required property ItemManager item

    implicitHeight: 470

    Picture {
        anchors.centerIn: art
        width: 330
        height: 330
        source: "parts/glow-saffron"
        opacity: 0.5
    }
    Picture {
        id: art
        anchors.horizontalCenter: parent.horizontalCenter
        y: 30
        width: parent.width - 56
        height: 226
        source: card.item.itemImage
    }
    Label {
        anchors { left: parent.left; right: parent.right; margins: 16 }
        y: 262
        height: 70
        text: card.item.itemAmount
        textFormat: Text.StyledText
        size: Theme.sectionSize
        bold: true
        horizontalAlignment: Text.AlignHCenter
        fontSizeMode: Text.HorizontalFit
        minimumPixelSize: Theme.smallestSize
        elide: Text.ElideNone
    }
    PricePlate {
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 22; bottomMargin: 34 }
        height: 92
        price: card.item.itemPrice
    }
    Surface {
        visible: card.item.hasRibbon
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.top; verticalCenterOffset: 4 }
        width: ribbon.implicitWidth + 48
        height: 60
        radius: 30
        color: Theme.pomegranate
        border: 4
        borderColor: "white"
        NumberLabel {
            id: ribbon
            anchors.centerIn: parent
            value: card.item.discountText ? card.item.discountText + " تخفیف" : "ویژه"
            size: Theme.captionSize
            color: "white"
        }
    }
}
