import QtQuick
import Velk.App
import Velk.Kit

//! Lies over the user's hand while a card is dragged: let go here, it goes back.
Surface {
    required property CardHand hand

    visible: hand.dragging
    color: "#6614122B"
    border: 6
    borderColor: Theme.saffronLight
    radius: Theme.rowRadius

    Heading {
        anchors.centerIn: parent
        text: "رها کن تا برگردد"
        size: Theme.sectionSize
        color: Theme.ivory
    }
}
