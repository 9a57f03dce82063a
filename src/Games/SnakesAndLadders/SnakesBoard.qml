import QtQuick
import Velk.App
import Velk.Kit
import Velk.SnakesAndLadders

//! The board with its ladders and snakes, and the pieces on it.
Picture {
    id: board

    required property SnakeAndLaddersManager table

    readonly property real unit: width / 1000
    readonly property var snakeColours: ["green", "red", "violet", "blue"]

    //! The middle of a cell; before the first one wait the pieces that have not entered.
    function cell(index: int): point {
        const row = Math.floor(index / 10);
        const k = index % 10;
        return Qt.point(68 + 96 * (row % 2 ? 9 - k : k), 932 - 96 * row);
    }
    //! Where a piece stands: in the middle, or beside the others on its cell.
    function standing(piece: SnakeAndLaddersPlayer): point {
        if (piece.position < 0) return Qt.point(60 + 62 * piece.seat, 1064);
        const middle = cell(piece.position);
        if (piece.crowd < 2) return Qt.point(middle.x, middle.y + 14);
        const offset = [[-20, 20], [22, 24], [-22, -12], [20, -10], [0, 6], [2, 30]][piece.slot % 6];
        return Qt.point(middle.x + offset[0], middle.y + offset[1]);
    }

    source: "snakes/board"

    Repeater {
        model: board.table.jumps.filter(jump => jump[1] > jump[0])
        Jump {
            required property var modelData
            unit: board.unit
            upper: board.cell(modelData[1])
            lower: board.cell(modelData[0])
        }
    }
    Repeater {
        // From the highest head down, so that no body lies over a head
        model: board.table.jumps.filter(jump => jump[1] < jump[0]).sort((a, b) => b[0] - a[0])
        Jump {
            required property var modelData
            required property int index
            unit: board.unit
            upper: board.cell(modelData[0])
            lower: board.cell(modelData[1])
            snake: board.snakeColours[index % 4]
        }
    }
    Repeater {
        model: 6
        Pawn {
            id: pawn
            required property int index
            visible: index < board.table.seatCount
            piece: player
            at: board.standing(player)
            unit: board.unit
            size: 84 * (player.crowd < 2 ? 1 : 0.96 - 0.035 * player.crowd)
            Behavior on size { NumberAnimation { duration: 300 } }
            SnakeAndLaddersPlayer { id: player; seat: pawn.index }
        }
    }
}
