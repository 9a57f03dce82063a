import QtQuick
import Velk.App
import Velk.Kit
import Velk.Mensch

//! A player at their corner of the board, in the colour of their nuts.
Surface {
    id: plate

    required property MenschManager table
    required property RollingDie die
    required property int seat

    readonly property var user: (table.seatCount, table.userOn(seat))
    readonly property color colour: PieceColours.values[seat]
    readonly property bool active: table.turn === seat
    readonly property color ink: active ? PieceColours.inks[seat] : "white"
    readonly property bool own: active && table.yourTurn
    //! The face stands at the left.
    readonly property bool mirrored: seat < 2
    //! Below the board.
    readonly property bool isBelow: seat === 0 || seat === 3

    visible: seat < table.seatCount
    x: mirrored ? 20 : 560
    y: isBelow ? 1414 : 170
    transformOrigin: isBelow ? Item.TopLeft : Item.BottomLeft
    width: 500
    height: 148
    radius: Theme.rowRadius
    topColor: active ? Qt.lighter(colour, 1.12) : Theme.night600
    color: active ? colour : Theme.night700
    edge: 12
    edgeColor: active ? Qt.darker(colour, 1.5) : colour
    elevation: 1

    Avatar {
        id: face
        width: 104
        x: plate.mirrored ? 26 : plate.width - width - 26
        anchors { verticalCenter: parent.verticalCenter; verticalCenterOffset: -4 }
        user: plate.user
        ringColor: plate.active ? "white" : plate.colour
        turn: plate.active ? plate.table.time : -1
        buttonAction: ProfileImage.ShowMiniProfileWithGame
    }
    Label {
        x: plate.mirrored ? 156 : 24
        width: plate.width - 180
        y: (plate.own ? 42 : 68) - height / 2
        text: face.userName
        size: Theme.nameSize
        fontSizeMode: Text.HorizontalFit
        minimumPixelSize: Theme.tableSize
        bold: true
        color: plate.ink
        horizontalAlignment: plate.mirrored ? Text.AlignLeft : Text.AlignRight
    }
    Label {
        visible: plate.own
        x: plate.mirrored ? 156 : 24
        width: plate.width - 180
        y: 96 - height / 2
        text: "نوبت توست"
        size: Theme.secondarySize
        bold: true
        color: plate.ink
        horizontalAlignment: plate.mirrored ? Text.AlignLeft : Text.AlignRight
    }
    Loader {
        active: plate.table.roller === plate.seat && !plate.own
        x: plate.mirrored ? plate.width - 96 : 20
        y: 96
        z: 4
        sourceComponent: SeatDie { die: plate.die }
    }
    Loader {
        active: plate.table.isOnline
        anchors.fill: face
        sourceComponent: SeatBubble { chair: plate.seat }
    }
}
