import QtQuick
import Velk.App
import Velk.Host
import Velk.Kit

//! A piece on a board, standing with its foot at a point. It hops from step to step.
SceneObject {
    id: pawn

    required property WalkingPiece piece
    //! Where its place is.
    required property point at
    property real unit: 1
    //! Of the picture, on a board of 1000.
    property real size: 90

    x: at.x * unit
    y: at.y * unit
    // Those in front cover those behind; who moves covers all
    z: slide.running ? 2000 : at.y

    Behavior on x {
        enabled: pawn.piece.slideTime > 0
        NumberAnimation { id: slide; duration: pawn.piece.slideTime; easing.type: Easing.InOutSine }
    }
    Behavior on y {
        enabled: pawn.piece.slideTime > 0
        NumberAnimation { duration: pawn.piece.slideTime; easing.type: Easing.InOutSine }
    }
    Connections {
        target: pawn.piece
        function onStepped() { hop.restart(); }
    }
    Loader {
        active: pawn.piece.glow
        anchors.centerIn: parent
        sourceComponent: Surface {
            width: 112 * pawn.unit
            height: width
            radius: width / 2
            color: "#A6FFD978"
            border: 10 * pawn.unit
            borderColor: Theme.saffron
            scale: 1 + 0.1 * pulse.amount
            Pulse { id: pulse }
        }
    }
    Picture {
        id: figure
        property real lift: 0
        width: pawn.size * pawn.unit
        height: width * 144 / 112
        x: -width / 2
        y: -height * 130 / 144 + 14 * pawn.unit - lift
        source: "mensch/pawn-" + PieceColours.names[pawn.piece.seat]
        SequentialAnimation {
            id: hop
            NumberAnimation { target: figure; property: "lift"; to: 26 * pawn.unit; duration: pawn.piece.slideTime / 2; easing.type: Easing.OutQuad }
            NumberAnimation { target: figure; property: "lift"; to: 0; duration: pawn.piece.slideTime / 2; easing.type: Easing.InQuad }
        }
    }
}
