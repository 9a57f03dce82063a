import QtQuick
import Velk.App
import Velk.DevTools
import Velk.Host

//! For developers: the older shop.
SceneObject {
    ShopPanel { id: shop }
    Column {
        anchors { fill: parent; margins: Theme.margin }
        spacing: 16
        Repeater {
            model: shop.shopItemElement
            ListRow {
                required property var modelData
                width: parent.width
                name: modelData.amount
                detail: modelData.price
                picture: Picture { width: 96; height: 96; source: "currency/coin" }
            }
        }
    }
}
