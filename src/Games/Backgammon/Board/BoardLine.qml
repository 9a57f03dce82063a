import QtQuick
import Velk.App
import Velk.Backgammon
import Velk.Host

//! One of the 24 points, or a bar or tray, with its light and touch area.
SceneObject {
    id: item

    property alias line: line
    //! Canvas units a unit of the board's picture.
    required property real unit
    required property int place
    property int kind: Backgamon.InBoard

    readonly property bool upper: kind === Backgamon.InBoard ? place < 12 : kind === Backgamon.Dead ? place === 0 : place === 1
    readonly property int column: place < 12 ? 11 - place : place - 12
    readonly property real middle: kind === Backgamon.Dead ? 458 : kind === Backgamon.Win ? 950 : column < 6 ? 50 + 68 * column : 118 + 68 * column
    readonly property real bottomChecker: kind === Backgamon.Dead ? (upper ? 505 : 695) : kind === Backgamon.Win ? (upper ? 34 : 1166) : (upper ? 50 : 1150)

    objectName: (kind === Backgamon.InBoard ? "Line" : kind === Backgamon.Dead ? "Bar" : "Tray") + line.index
    x: (middle - 34) * unit
    y: (kind === Backgamon.Dead ? (upper ? 200 : 660) : upper ? 16 : 722) * unit
    width: 68 * unit
    height: (kind === Backgamon.Dead ? 340 : 462) * unit

    BackgamonLine {
        id: line
        place: item.place
        state: item.kind
        firstSlot: Qt.point(item.middle * item.unit, item.bottomChecker * item.unit)
        direction: item.upper === (item.kind !== Backgamon.Dead) ? 1 : -1
    }
    Loader {
        active: line.lit && line.offered
        anchors.fill: parent
        sourceComponent: Surface {
            radius: 16
            color: "#59F5B32E"
            border: 5
            borderColor: Theme.saffron
        }
    }
    MouseArea {
        objectName: "touch"
        enabled: line.lit && line.touchWidth > 0
        anchors.centerIn: parent
        width: parent.width * Math.max(1, line.touchWidth)
        height: parent.height
        onClicked: line.RequestToClick()
    }
}
