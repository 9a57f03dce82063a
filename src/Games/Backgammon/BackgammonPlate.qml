import QtQuick
import Velk.App
import Velk.Backgammon
import Velk.Kit

//! A side's player beside the board.
PlayerPlate {
    id: plate

    required property BackgamonPlayer player
    required property BackgamonManager table

    anchors.horizontalCenter: parent.horizontalCenter
    user: player.user
    name: player.name
    chair: table.isOnline ? player.side : -1
    detail: player.pips + " گام مانده"
    detailIcon: player.side === 1 ? "backgammon/checker-black" : "backgammon/checker-white"
    score: player.score
    time: player.time
    highlighted: table.turn === player.side

    Picture {
        visible: plate.player.cube > 0
        width: 72
        height: 72
        source: visible ? "backgammon/cube-" + Math.min(64, plate.player.cube) : ""
    }
    Connections {
        target: plate.player
        function onScored(points) { plate.addPoints(points); }
    }
}
