import QtQuick
import Velk.App
import Velk.Kit

//! A player on the rim of a table: face, name, and what the game tells of them. Its middle is the face's.
//! Sizes: 132, with more than four players 112.
Item {
    id: seat

    required property var user
    property string name: face.userName
    //! The chair, for the player's words and stickers; -1 where nobody talks.
    property int chair: -1
    //! Own side turquoise, the other pomegranate; lilac where everybody plays alone.
    property color team: Theme.lilac
    //! Share of the turn's time that is left; below 0 it is not this player's turn.
    property real turn: -1
    property bool crowned: false
    property int size: 132
    //! The seat is at the screen's right (1) or left (-1) edge, this far from it: a wide name keeps inside.
    property int edge: 0
    property real toEdge: 36
    //! In place of the name, for instance while it is the user's turn.
    property string call
    //! A bid, a number of cards: laid out over the face.
    default property alias extras: extra.data

    width: size
    height: size

    Avatar {
        id: face
        anchors.fill: parent
        user: seat.user
        ringColor: seat.team
        turn: seat.turn
        buttonAction: ProfileImage.ShowMiniProfileWithGame
    }
    Picture {
        visible: seat.crowned
        width: 92
        height: 73
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.top; bottomMargin: -20 }
        source: "parts/crown"
    }
    Surface {
        id: plate
        objectName: "namePlate"
        readonly property real middle: (seat.width - width) / 2
        x: seat.edge > 0 ? Math.min(middle, seat.width + seat.toEdge - width) : seat.edge < 0 ? Math.max(middle, -seat.toEdge) : middle
        anchors { verticalCenter: parent.bottom; verticalCenterOffset: 20 }
        width: Math.max(148, words.width + 40)
        height: 54
        radius: height / 2
        color: seat.call ? "#457C1D" : "#EB14122B"
        border: 4
        borderColor: seat.call ? Theme.pistachio : seat.team
        Label {
            id: words
            anchors.centerIn: parent
            width: Math.min(implicitWidth, seat.call ? 400 : 260)
            text: seat.call || seat.name
            size: Theme.captionSize
            fontSizeMode: Text.HorizontalFit
            minimumPixelSize: Theme.smallestSize
            bold: true
            color: Theme.ivory
            horizontalAlignment: Text.AlignHCenter
        }
    }
    Item {
        id: extra
        anchors.fill: parent
    }
    Loader {
        active: seat.chair >= 0
        anchors.fill: face
        sourceComponent: SeatBubble { chair: seat.chair }
    }
}
