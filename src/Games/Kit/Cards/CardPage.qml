import QtQuick
import Velk.Kit

//! The plane of a card game for four: where the table, the faces and the played cards are, whatever the phone's
//! shape. Seats are counted from the user's to the right. The two at the sides sit at the upper half, each with a
//! block of 300 x 300 for all that belongs to it; nothing else of the table reaches into that.
TablePage {
    id: page

    //! How far the whole table lies higher, in games without a score plate above it.
    property real raised: 0

    readonly property real tableTop: 330 - raised + 0.25 * more
    readonly property real tableHeight: 1010 + 0.75 * more
    //! The corners of the faces.
    readonly property var seats: [
        Qt.point(474, 1262 - raised + more), Qt.point(902, 404 - raised + 0.38 * more),
        Qt.point(474, 196 - raised + 0.36 * more), Qt.point(46, 404 - raised + 0.38 * more)
    ]
    //! How far the middle of the table is below its place on a phone without more height.
    readonly property real middle: 0.45 * more - raised
    readonly property var trick: [
        Qt.point(540, 985 + middle), Qt.point(734, 842 + middle), Qt.point(540, 650 - raised + 0.36 * more), Qt.point(346, 842 + middle)
    ]
    //! A phone so tall has room for the score plate below its buttons.
    readonly property bool isTall: more >= 400
}
