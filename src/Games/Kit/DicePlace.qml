import QtQuick
import Velk.App
import Velk.Kit

//! The user's die in a board game, which is its own button, and what they are to do.
Item {
    id: place

    required property RollingDie die
    //! The roll on it is the user's; another player's shows at their seat.
    property bool own: true
    //! The user may roll.
    property bool inviting: false
    property string hint

    signal rolled

    width: 1016
    height: 280

    Picture {
        visible: place.inviting
        anchors.centerIn: face
        width: 520
        height: 520
        source: "parts/glow-saffron"
    }
    Surface {
        anchors.centerIn: face
        width: 264
        height: 264
        radius: 72
        color: place.inviting ? Theme.saffron : Theme.night600
        edge: 12
        edgeColor: place.inviting ? Theme.saffronDeep : Theme.night900
        elevation: 2
    }
    DieFace {
        id: face
        objectName: "die"
        x: 744
        y: 30
        width: 210
        height: 210
        value: place.own ? place.die.value : 0
        rolling: place.own && place.die.isRolling
        opacity: place.own ? 1 : 0.6
    }
    Heading {
        id: words
        anchors { right: face.left; rightMargin: 64; verticalCenter: face.verticalCenter }
        width: 620
        text: place.hint
        size: place.inviting ? 72 : Theme.titleSize
        color: Theme.ivory
        wrapMode: Text.Wrap
        horizontalAlignment: Text.AlignRight
    }
    MouseArea {
        // The die, and the words that ask for the tap
        anchors { left: words.left; right: face.right; top: face.top; bottom: face.bottom }
        enabled: place.inviting
        onClicked: place.rolled()
    }
}
