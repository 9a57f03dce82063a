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
        width: 396
        height: 396
        source: "parts/glow-saffron"
        opacity: 0.7
    }
    Picture {
        id: chest
        x: 84
        y: 24
        width: 310
        height: 270
        source: offer.item.itemImage
    }
    Heading {
        anchors { right: parent.right; rightMargin: 44 }
        y: 16
        height: 84
        text: "پیشنهاد ویژه"
        color: "white"
    }
    Picture {
        id: currency
        objectName: "offerCurrency"
        anchors { right: parent.right; rightMargin: 40; verticalCenter: amount.verticalCenter }
        width: source ? 68 : 0
        height: 68
        source: ["", "currency/coin", "currency/gem", "currency/ticket"][offer.item.mainUnit] ?? ""
    }
    Label {
        id: amount
        anchors { right: currency.left; rightMargin: 14; left: chest.right; leftMargin: 16 }
        y: 104
        height: 84
        text: offer.item.itemAmount
        textFormat: Text.StyledText
        size: 50
        bold: true
        color: "white"
        fontSizeMode: Text.HorizontalFit
        minimumPixelSize: Theme.captionSize
        elide: Text.ElideNone
    }
    PricePlate {
        anchors { right: parent.right; rightMargin: 40 }
        y: 200
        width: 380
        height: 92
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
