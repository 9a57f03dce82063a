import QtQuick
import Velk.App

//! The bar through three marks that have won a round; it grows from its middle.
Item {
    id: bar

    //! The line's number in the rules, -1 for none.
    required property int line
    //! Middles of its first and last cell.
    required property point from
    required property point to
    property real unit: 1

    readonly property var ends: [[0, 2], [3, 5], [6, 8], [0, 6], [1, 7], [2, 8], [0, 8], [2, 6]][Math.max(0, line)]

    visible: line >= 0
    x: (from.x + to.x) / 2
    y: (from.y + to.y) / 2
    z: 20
    rotation: Math.atan2(to.y - from.y, to.x - from.x) * 180 / Math.PI
    onLineChanged: if (line >= 0) growth.restart()

    Surface {
        anchors.centerIn: parent
        width: Math.hypot(bar.to.x - bar.from.x, bar.to.y - bar.from.y) + 190 * bar.unit
        height: 26
        radius: height / 2
        color: Theme.saffron
        edge: 5
        edgeColor: Theme.saffronDeep
        elevation: 1
    }
    NumberAnimation { id: growth; target: bar; property: "scale"; from: 0; to: 1; duration: 600; easing.type: Easing.OutElastic }
}
