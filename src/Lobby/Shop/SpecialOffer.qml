import QtQuick
import Velk.App
import Velk.Shop

//! A special offer, across the page.
Surface {
    id: offer

    required property ItemManager item

    implicitHeight: 330
    radius: Theme.cardRadius
    topColor: "#A57BFF"
    color: Theme.violet
    edge: 14
    edgeColor: Theme.violetDeep
    elevation: 2
    pattern: "#1AFFFFFF"

    Picture {
        anchors.centerIn: chest
        width: 520
        height: 520
        source: "parts/glow-saffron"
        opacity: 0.7
    }
    Picture {
        id: chest
        x: 100
        y: 24
        width: 310
        height: 270
        source: offer.item.itemImage
    }
    Label {
        anchors { right: parent.right; rightMargin: 44; left: chest.right; leftMargin: 24 }
        y: 44
        height: 92
        text: offer.item.itemAmount
        textFormat: Text.StyledText
        size: 60
        bold: true
        color: "white"
        fontSizeMode: Text.HorizontalFit
        minimumPixelSize: Theme.captionSize
        elide: Text.ElideNone
    }
    PricePlate {
        anchors { right: parent.right; rightMargin: 40 }
        y: 178
        width: 380
        height: 104
        price: offer.item.itemPrice
        color: Theme.saffron
    }
    Picture {
        visible: offer.item.hasRibbon
        x: -12
        y: -22
        width: 150
        height: 150
        source: "parts/star-seal"
        NumberLabel {
            anchors.centerIn: parent
            value: offer.item.discountText || "ویژه"
            size: Theme.nameSize
            color: "white"
        }
    }
}
