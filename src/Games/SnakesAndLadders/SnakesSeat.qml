import QtQuick
import Velk.App
import Velk.Kit
import Velk.SnakesAndLadders

//! A player above the board, in the colour of their piece.
Surface {
    id: plate

    required property SnakeAndLaddersManager table
    required property RollingDie die
    required property int seat

    readonly property var user: table.userOn(seat)
    readonly property color colour: PieceColours.values[seat]
    readonly property bool active: table.turn === seat

    //! With many players the name stands beside the face.
    property bool flat: false

    //! Of the face, and the place for it.
    property real growth: 1

    height: flat ? 112 : 100 + face.height
    radius: 36
    topColor: active ? Qt.lighter(colour, 1.12) : Theme.night600
    color: active ? colour : Theme.night700
    edge: 10
    edgeColor: active ? Qt.darker(colour, 1.5) : colour
    elevation: 1

    Avatar {
        id: face
        x: plate.flat ? parent.width - width - 10 : (parent.width - width) / 2
        y: plate.flat ? 11 : 22
        width: plate.flat ? 80 : 106 * plate.growth * plate.growth
        user: plate.user
        ringColor: plate.active ? "white" : plate.colour
        turn: plate.active ? plate.table.time : -1
        buttonAction: ProfileImage.ShowMiniProfileWithGame
    }
    Label {
        width: parent.width - (plate.flat ? 102 : 12)
        x: 6
        y: (plate.flat ? 51 : 56 + face.height) - height / 2
        text: face.userName
        size: Theme.tableSize
        fontSizeMode: Text.HorizontalFit
        minimumPixelSize: Theme.tableSize
        bold: true
        color: plate.active ? PieceColours.inks[plate.seat] : Theme.ivory
        horizontalAlignment: Text.AlignHCenter
    }
    Loader {
        active: plate.table.roller === plate.seat && !(plate.table.yourTurn)
        anchors { horizontalCenter: parent.horizontalCenter; top: parent.bottom; topMargin: -34 }
        sourceComponent: SeatDie { die: plate.die }
    }
    Loader {
        active: plate.table.isOnline
        anchors.fill: face
        sourceComponent: SeatBubble { chair: plate.seat }
    }
}
