import QtQuick
import Velk.App
import Velk.Host
import Velk.Kit
import Velk.Uno

//! A player at the UNO table, with the number of cards.
SceneObject {
    id: seat

    required property UnoManager table
    //! Counted from the user's seat to the right.
    required property int place
    //! What the phone has beyond a page's height.
    required property real more
    property alias hand: player.hand
    readonly property UnoPlayer player: player

    //! There are eight places round the table; fewer players leave some of them empty.
    readonly property int slot: [0, 4, 2, 6, 1, 3, 5, 7].slice(0, table.seatCount).sort()[place] ?? 0
    readonly property bool crowded: table.seatCount > 4
    readonly property real side: (crowded ? 780 : 716) + 0.62 * more
    readonly property point middle: [
        Qt.point(540, 1328 + more), Qt.point(916, 1196 + 0.9 * more), Qt.point(958, side), Qt.point(916, 404 + 0.34 * more),
        Qt.point(540, 262 + 0.36 * more), Qt.point(164, 404 + 0.34 * more), Qt.point(122, side), Qt.point(164, 1196 + 0.9 * more)
    ][slot]
    readonly property bool isOwn: place === 0 && !table.isViewer
    readonly property bool hasCountBeside: slot === 0 || slot === 4

    objectName: "seat" + place
    active: place < table.seatCount
    width: crowded && place ? 112 : 132
    height: width
    x: middle.x - width / 2
    y: middle.y - height / 2
    z: player.effectSize > 0 ? 1 : 0

    UnoPlayer {
        id: player
        place: seat.place
        cardsPlace: Qt.point(count.x + count.width / 2, count.y + count.height / 2)
    }
    TableSeat {
        size: seat.width
        edge: seat.middle.x > 700 ? 1 : seat.middle.x < 380 ? -1 : 0
        toEdge: (edge > 0 ? 1070 - seat.middle.x : seat.middle.x - 10) - seat.width / 2
        user: seat.table.userOn(player.seat)
        chair: seat.table.isOnline ? player.seat : -1
        team: Theme.lilac
        turn: player.glows ? (seat.table.time < 0 ? 1 : seat.table.time) : -1
        call: player.glows && seat.isOwn ? "نوبت توست" : ""
    }
    CardCount {
        id: count
        x: seat.hasCountBeside ? seat.width + (seat.place ? 14 : 24) : (seat.width - width) / 2
        y: seat.hasCountBeside ? 16 : seat.height + 56
        value: player.cardCount
    }
    Loader {
        active: player.effectSize > 0
        x: seat.x > 800 ? -128 : seat.width - 48
        y: -88
        sourceComponent: Picture {
            width: 176
            height: 176
            scale: player.effectSize
            rotation: -10
            source: "parts/star-seal"
            Heading {
                visible: player.effect === "uno"
                anchors.centerIn: parent
                text: "اونو!"
                size: Theme.sectionSize
                color: "white"
            }
            Picture {
                visible: player.effect !== "uno"
                anchors.centerIn: parent
                width: 84
                height: 84
                source: player.effect === "skip" ? "ui/block" : "ui/refresh"
            }
        }
    }
}
