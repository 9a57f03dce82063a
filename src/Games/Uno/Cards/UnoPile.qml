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
        id: frame
        visible: pile.inviting
        anchors.fill: parent
        radius: 30
        color: "#40F5B32E"
        border: 6
        borderColor: Theme.saffron
        SequentialAnimation on scale {
            running: pile.inviting && pile.middle.mustDraw
            loops: Animation.Infinite
            onStopped: frame.scale = 1
            NumberAnimation { to: 1.08; duration: Theme.glowTime / 2; easing.type: Easing.InOutSine }
            NumberAnimation { to: 1; duration: Theme.glowTime / 2; easing.type: Easing.InOutSine }
        }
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
