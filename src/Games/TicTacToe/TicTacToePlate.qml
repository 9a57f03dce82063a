import QtQuick
import Velk.App
import Velk.Kit
import Velk.TicTacToe

//! One of the two players: face, rounds won, and places for the marks in hand.
Surface {
    id: plate

    required property TikTokToeManager table
    required property TikTokToePlayer player
    //! The other side of the table: everything stands the other way round.
    property bool mirrored: false

    readonly property var user: (table.seatCount, table.userOn(player.seat))
    readonly property bool onTurn: table.turn === player.seat

    //! The middle of a mark in hand.
    function handPlace(index: int): point {
        const along = 59 + 66 * index;
        return Qt.point(x + (mirrored ? width - along : along), y + 254);
    }

    width: 460
    height: 332
    radius: Theme.cardRadius
    topColor: !onTurn ? Theme.night600 : mirrored ? "#EC5A6F" : Theme.ownTop
    color: !onTurn ? Theme.night700 : mirrored ? Theme.pomegranate : Theme.own
    edge: 14
    edgeColor: !onTurn ? Theme.night900 : mirrored ? Theme.pomegranateDeep : Theme.ownEdge
    elevation: 2

    Avatar {
        id: face
        x: plate.mirrored ? 30 : parent.width - width - 30
        y: 28
        width: 132
        user: plate.user
        ringColor: plate.onTurn ? "white" : Theme.lilac
        turn: plate.onTurn ? plate.table.time : -1
        buttonAction: ProfileImage.ShowMiniProfileWithGame
    }
    ScoreNumber {
        x: plate.mirrored ? parent.width - width - 44 : 44
        y: 88 - height / 2
        value: plate.player.score
        digits: 108
        color: Theme.ivory
    }
    Label {
        x: plate.mirrored ? 30 : parent.width - width - 30
        width: parent.width - 60
        y: 186 - height / 2
        text: face.userName
        size: Theme.secondarySize
        bold: true
        color: Theme.ivory
        horizontalAlignment: plate.mirrored ? Text.AlignLeft : Text.AlignRight
    }
    // On turn the plate has the colour of the marks
    Surface {
        x: plate.mirrored ? plate.width - width - 14 : 14
        y: 216
        width: 222
        height: 80
        radius: 34
        color: Theme.night900
    }
    Repeater {
        model: 3
        Picture {
            required property int index
            x: (plate.mirrored ? plate.width - 59 - 66 * index : 59 + 66 * index) - 31
            y: 223
            width: 62
            height: 62
            source: plate.player.seat === 0 ? "tictactoe/o" : "tictactoe/x"
            opacity: 0.18
        }
    }
    Loader {
        active: plate.table.isOnline
        anchors.fill: face
        sourceComponent: SeatBubble { chair: plate.player.seat }
    }
}
