import QtQuick
import Velk.App
import Velk.Host
import Velk.Kit

//! How many cards somebody else holds, on the fan that they make; red at the last. It lies above all cards.
Surface {
    id: badge

    required property SceneObject seat
    //! The middle of the fan, from the corner of its seat.
    required property point place
    required property CardHand hand

    visible: hand.count > 0
    x: seat.x + place.x - width / 2
    y: seat.y + place.y + 14
    width: Math.max(50, number.implicitWidth + 24)
    height: 48
    radius: 24
    color: hand.count === 1 ? Theme.pomegranate : Theme.night900
    border: 4
    borderColor: "white"
    NumberLabel {
        id: number
        anchors.centerIn: parent
        value: badge.hand.count
        size: Theme.tableSize
        color: "white"
    }
}
