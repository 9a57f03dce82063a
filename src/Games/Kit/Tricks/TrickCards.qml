import QtQuick
import Velk.Host
import Velk.Kit

//! All cards of a `TrickTable`, in one layer, so that they can fly over everything; and where the user takes a
//! dragged card back.
Item {
    id: layer

    //! A `TableCard` with the game's own card in it.
    required property Component card
    //! The user's.
    required property CardHand hand
    //! What the page has beyond 1920.
    property real more: 0

    width: 1080
    height: 1920

    SceneObject {
        anchors.fill: parent
        CardDeck {
            place: Qt.point(540, 762 + 0.45 * layer.more)
            card: layer.card
        }
    }
    TakeBackStrip {
        id: strip
        hand: layer.hand
        x: 12
        y: 1540 + layer.more
        width: 1056
        height: 350
        Component.onCompleted: layer.hand.strip = strip
    }
}
