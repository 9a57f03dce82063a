import QtQuick
import Velk.Kit
import Velk.Spades

//! The end of the game.
ResultPage {
    id: page

    required property SpadesManager table
    required property SpadesTable scores

    title: scores.winner < 0 ? "مساوی!" : scores.winner === 0 ? "بردی!" : "باختی!"
    winner: scores.winner
    face: table.userOn(0)
    own: ({ users: [table.userOn(0), table.userOn(2)], score: scores.ownScore })
    other: ({ users: [table.userOn(1), table.userOn(3)], score: scores.otherScore })
    onLeaving: table.LeaveRoom()
}
