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
    //! How bright it shines from behind the face, from 0 to 1.
    property real light: 0
    property bool crowned: false
    property int size: 132
    //! The seat is at the screen's right (1) or left (-1) edge, this far from it: a wide name keeps inside.
    property int edge: 0
    property real toEdge: 36
    //! On a tall phone face and name are larger. What the game lays beside and below them keeps its place.
    readonly property real growth: 1 + 0.2 * Math.max(0, Math.min(1, (1080 * Window.height / Math.max(1, Window.width) - 1920) / 400))
    //! In place of the name, for instance while it is the user's turn.
    property string call
    //! A bid, a number of cards: laid out over the face.
    default property alias extras: extra.data

    width: size
    height: size

    Item {
        id: body
        anchors.fill: parent
        transform: Scale { origin.x: seat.width / 2; origin.y: seat.height + 47; xScale: seat.growth; yScale: seat.growth }

        Picture {
            visible: seat.light > 0
            anchors.centerIn: parent
            width: 2.2 * seat.width
            height: width
            source: "parts/glow-saffron"
            opacity: seat.light
        }
        Avatar {
            id: face
            objectName: "portrait"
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
            //! From the face's middle to the screen's edge.
            readonly property real room: (seat.width / 2 + seat.toEdge) / seat.growth
            x: seat.edge > 0 ? Math.min(middle, seat.width / 2 + room - width) : seat.edge < 0 ? Math.max(middle, seat.width / 2 - room) : middle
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
                width: Math.min(implicitWidth, seat.call ? 400 : seat.growth > 1 ? 250 : 260)
                text: seat.call || seat.name
                size: Theme.tableSize
                fontSizeMode: Text.HorizontalFit
                minimumPixelSize: Theme.tableSize
                bold: true
                color: Theme.ivory
                horizontalAlignment: Text.AlignHCenter
            }
        }
        Item {
            id: extra
            anchors.fill: parent
        }
    }
    Loader {
        active: seat.chair >= 0
        // Over the face, as large as it is shown
        readonly property real excess: seat.growth - 1
        anchors { fill: parent; leftMargin: -seat.width * excess / 2; rightMargin: -seat.width * excess / 2; topMargin: -(seat.height + 47) * excess; bottomMargin: 47 * excess }
        sourceComponent: SeatBubble { chair: seat.chair }
    }
}
