import QtQuick
import Velk.Host
import Velk.Kit

//! A player of a `TrickTable`, with the hand. The game writes its own `TrickSeat` into it.
SceneObject {
    id: player

    required property TrickTable table
    required property TrickSeat seat
    readonly property string name: face.name
    property alias team: face.team
    property alias turn: face.turn
    //! Laid out over the face: points, a bid.
    property alias details: face.extras
    //! The middle of the hand's row below the face's top.
    property real handY: 66
    readonly property bool own: seat.place === 0
    readonly property CardHand hand: cards

    width: 132
    height: 132

    TableSeat {
        id: face
        edge: player.seat.place === 1 ? 1 : player.seat.place === 3 ? -1 : 0
        user: player.table.userOn(player.table.seatCount ? player.seat.place : -1)
        turn: player.seat.turn
        crowned: player.seat.crowned
        call: player.own && turn >= 0 ? "نوبت توست" : ""
    }
    SceneObject {
        x: 66 - width / 2
        y: player.handY - height / 2
        width: 888
        height: 246
        scale: player.own ? 1.19 : 0.25
        CardHand {
            id: cards
            pitch: player.own ? 178 : 0
            limit: 5
            restDelay: 0.4 // a slow tap plays as well
        }
    }
}
