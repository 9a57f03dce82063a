import QtQuick

//! Shows a part of what it holds, from one edge on: bars and pictures that fill up. It is as large as its
//! content. Pictures keep their aspect by Image's own `fillMode`.
Item {
    id: fill

    default property alias content: holder.data
    //! 0 nothing, 1 all.
    property real amount: 1
    //! The edge where it begins: Qt.LeftEdge, RightEdge, TopEdge or BottomEdge.
    property int from: Qt.LeftEdge

    readonly property real _part: Math.max(0, Math.min(1, amount))
    readonly property bool _upright: from === Qt.TopEdge || from === Qt.BottomEdge

    implicitWidth: holder.childrenRect.width
    implicitHeight: holder.childrenRect.height

    Item {
        id: window
        clip: true
        width: fill._upright ? fill.width : fill.width * fill._part
        height: fill._upright ? fill.height * fill._part : fill.height
        x: fill.from === Qt.RightEdge ? fill.width - width : 0
        y: fill.from === Qt.BottomEdge ? fill.height - height : 0

        Item {
            id: holder
            x: -window.x
            y: -window.y
            width: fill.width
            height: fill.height
        }
    }
}
