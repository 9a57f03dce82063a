import QtQuick
import Velk.App

//! What a pack costs. It only tells: nothing happens when it is touched, so it lies flat.
Surface {
    id: plate

    required property string price

    radius: 30
    color: "#FBE2A6"

    NumberLabel {
        anchors { fill: parent; leftMargin: 12; rightMargin: 12 }
        // Thousands apart
        value: plate.price.trim().replace(/\d+/, price => Theme.persianNumbers(Number(price)))
        size: Theme.nameSize
        color: Theme.inkGold
        horizontalAlignment: Text.AlignHCenter
        fontSizeMode: Text.HorizontalFit
        minimumPixelSize: Theme.smallestSize
    }
}
