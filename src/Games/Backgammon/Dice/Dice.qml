import QtQuick
import Velk.App
import Velk.Backgammon
import Velk.Host

//! A die on the board: large and framed while it is selected, small otherwise.
SceneObject {
    id: item

    required property int seat
    required property int place
    property bool isDark: false
    readonly property bool isGone: die.mode === BackgamonDice.Remove

    objectName: "Dice" + place
    width: isGone ? 0 : die.glow ? 124 : 92
    height: 124

    BackgamonDice {
        id: die
        seat: item.seat
        place: item.place
    }
    Surface {
        visible: die.glow
        anchors.fill: parent
        radius: 30
        color: Theme.saffron
    }
    Picture {
        visible: !item.isGone
        anchors.centerIn: parent
        width: die.glow ? 108 : 88
        height: width
        opacity: die.mode === BackgamonDice.Useless || die.mode === BackgamonDice.EndTurn || die.mode === BackgamonDice.CantMove ? 0.5 : 1
        source: (item.isDark ? "dice/dark-" : "dice/ivory-") + die.value
    }
    Picture {
        visible: die.mode === BackgamonDice.CantMove
        anchors.centerIn: parent
        width: 72
        height: 72
        source: "ui/close"
        tint: Theme.pomegranate
    }
}
