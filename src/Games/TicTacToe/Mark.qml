import QtQuick
import Velk.App
import Velk.Host
import Velk.TicTacToe

//! A mark, in its player's hand or on the board.
SceneObject {
    id: mark

    property alias seat: item.seat
    property alias index: item.index
    readonly property alias cell: item.cell
    //! The middle of its place in the hand, and of the cell that it lies on.
    required property point inHand
    required property point onBoard
    property real boardSize: 200

    readonly property bool isHeld: item.cell < 0
    readonly property point at: isHeld ? inHand : onBoard
    readonly property int flight: item.isMoving ? 300 : 0

    x: at.x
    y: at.y
    z: flies.running ? 10 : 1

    TikTakToeItem { id: item }
    Picture {
        width: mark.isHeld ? 62 : mark.boardSize
        height: width
        anchors.centerIn: parent
        source: item.seat === 0 ? "tictactoe/o" : "tictactoe/x"
        Behavior on width {
            enabled: item.isMoving
            NumberAnimation { duration: 300; easing.type: mark.isHeld ? Easing.InOutQuad : Easing.OutBack }
        }
    }
    Behavior on x {
        enabled: item.isMoving
        NumberAnimation { id: flies; duration: 300; easing.type: Easing.OutCubic }
    }
    Behavior on y {
        enabled: item.isMoving
        NumberAnimation { duration: 300; easing.type: Easing.OutCubic }
    }
}
