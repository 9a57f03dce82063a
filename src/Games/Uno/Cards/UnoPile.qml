import QtQuick
import Velk.App
import Velk.Uno

//! The draw pile: framed while the user is on turn, and pulsing when there is nothing else to do.
Item {
    id: pile

    required property UnoTable middle
    required property bool inviting

    signal clicked

    width: 188
    height: 256

    Surface {
        visible: pile.inviting
        anchors.fill: parent
        radius: 30
        color: "#40F5B32E"
        border: 6
        borderColor: Theme.saffron
        scale: 1 + 0.08 * pulse.amount
    }
    Pulse {
        id: pulse
        running: pile.inviting && pile.middle.mustDraw
    }
    Repeater {
        model: Math.min(4, Math.ceil(pile.middle.stored / 8))
        Picture {
            required property int index
            x: 16 - index * 2
            y: 22 - index * 5
            width: 156
            height: 218
            source: "uno/back"
        }
    }
    Touch {
        enabled: pile.inviting
        onClicked: pile.clicked()
    }
}
