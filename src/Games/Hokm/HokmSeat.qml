import QtQuick
import Velk.App
import Velk.Hokm
import Velk.Host
import Velk.Kit

//! A player at the Hokm table, with the hand.
SceneObject {
    id: seat

    required property HokmeManager table
    required property int place
    //! The middle of the hand's row, from the face's corner, and the size of its cards.
    property point handPlace
    property real handSize: 0.31
    //! The user is king, and asked.
    property bool choosesTrump: false
    property alias hand: cards
    readonly property HokmePlayer player: player
    readonly property var user: table.userAt(place, table.seatCount)

    width: 132
    height: 132

    HokmePlayer {
        id: player
        place: seat.place
    }
    Pulse {
        id: pulse
        running: player.light === 1
    }
    TableSeat {
        // The crown stays clear of the choices
        y: seat.choosesTrump ? 38 : 0
        user: seat.user
        edge: seat.place === 1 ? 1 : seat.place === 3 ? -1 : 0
        chair: seat.table.isOnline ? player.chair : -1
        team: seat.place % 2 ? Theme.pomegranate : Theme.turquoise
        crowned: player.crowned
        light: player.light * (1 - 0.5 * pulse.amount)
        turn: player.glows ? Math.max(player.time, player.time < 0 ? 1 : 0) : -1
        call: seat.choosesTrump ? "تو حاکمی" : player.glows && seat.place === 0 && !seat.table.isViewer ? "نوبت توست" : ""
        Picture {
            visible: player.trumpIcon >= 0
            width: 64
            height: 64
            x: -26
            y: -18
            source: visible ? "suits/" + ["spades", "diamonds", "clubs", "hearts", "saras", "naras"][player.trumpIcon] : ""
        }
    }
    SceneObject {
        x: seat.handPlace.x - width / 2
        y: seat.handPlace.y - height / 2
        width: 1056
        height: 246
        scale: seat.handSize
        CardHand {
            id: cards
            pitch: 176
            limit: 6
            fan: seat.place !== 0
        }
    }
}
